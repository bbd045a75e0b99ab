import { openDialogs } from './stack';

const CLASS = 'kesto-modal-transform';
/** As long as the page takes to come back. */
const WAY_BACK = 400;

/** On phones the page steps back behind the first sheet, until no dialog is left, whoever removed it. */
export function pushPageBack(): void {
  clearInterval(vrel.modal.modal_transform_interval);
  $('html, body').addClass(CLASS);
  vrel.modal.modal_transform_interval = window.setInterval(() => {
    if (openDialogs().length) return;
    clearInterval(vrel.modal.modal_transform_interval);
    $('body').removeClass(CLASS);
    // What lies behind the page stays dark until it is covered.
    setTimeout(() => void $('html').toggleClass(CLASS, $('body').hasClass(CLASS)), WAY_BACK);
  }, 100);
}
