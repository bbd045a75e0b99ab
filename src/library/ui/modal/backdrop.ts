import { openDialogs } from './stack';

const CLASS = 'kesto-modal-transform';

/** On phones the page steps back behind the first sheet, until no dialog is left, whoever removed it. */
export function pushPageBack(): void {
  clearInterval(vrel.modal.modal_transform_interval);
  $('html, body').addClass(CLASS);
  vrel.modal.modal_transform_interval = window.setInterval(() => {
    if (openDialogs().length) return;
    clearInterval(vrel.modal.modal_transform_interval);
    $('html, body').removeClass(CLASS);
  }, 100);
}
