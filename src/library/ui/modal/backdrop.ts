import { css } from '../../core/style-tags';
import { openDialogs } from './stack';

const CLASS = 'kesto-modal-transform';
const SHEET = 'kesto-modal-transform-bg';
/** The sheet with the colours of the business is just as insistent. */
const BLACK = '@media (max-width: 479px) { html, html body { background: #000 !important } }';
/** As long as the page takes to come back. */
const WAY_BACK = 400;

/** On phones the page steps back behind the first sheet, until no dialog is left, whoever removed it. */
export function pushPageBack(): void {
  clearInterval(vrel.modal.modal_transform_interval);
  css.new(BLACK, SHEET);
  $('body').addClass(CLASS);
  vrel.modal.modal_transform_interval = window.setInterval(() => {
    if (openDialogs().length) return;
    clearInterval(vrel.modal.modal_transform_interval);
    $('body').removeClass(CLASS);
    // What lies behind the page stays dark until it is covered.
    setTimeout(() => {
      if (!$('body').hasClass(CLASS)) $(`#${SHEET}`).remove();
    }, WAY_BACK);
  }, 100);
}

/** Takes that back at once, for a sheet that nobody is to see. */
export function keepPageInFront(): void {
  $('body').removeClass(CLASS);
  $(`#${SHEET}`).remove();
}
