/** Closes the dialogs that only ask to wait: what they waited for has failed. An order's goes on, whatever fails beside it. */
export function closeWaitModals(): void {
  vrel.modal.close($('.vrelModal[vrel-modal-please-wait-loader="1"]').not('[data-awaits-order]'));
}
