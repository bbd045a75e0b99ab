/** Closes the dialogs that only ask to wait: what they waited for has failed. */
export function closeWaitModals(): void {
  vrel.modal.close($('.vrelModal[vrel-modal-please-wait-loader="1"]'));
}
