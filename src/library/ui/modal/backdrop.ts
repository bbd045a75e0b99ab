const CLASS = 'kesto-modal-transform';

/** On phones the page steps back behind the first sheet, until no dialog is left, whoever removed it. */
export function pushPageBack(): void {
  clearInterval(vrel.modal.modal_transform_interval);
  document.documentElement.classList.add(CLASS);
  vrel.modal.modal_transform_interval = window.setInterval(() => {
    if ($('.vrelModal').not('.vrel-animate-is-closing, .slideOutDown').length) return;
    clearInterval(vrel.modal.modal_transform_interval);
    document.documentElement.classList.remove(CLASS);
  }, 100);
}
