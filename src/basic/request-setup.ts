import { requestFailed } from './request-failed';

/** Holds for every request of the page, whoever sends it. The script may run twice: one handler is enough. */
export function setUpRequests(): void {
  $.ajaxSetup({ timeout: 65000 });
  $(document).off('ajaxError.platform').on('ajaxError.platform', requestFailed);
}
