import type { FailedRequest } from '../types/request';
import { labelHtml } from './label-html';
import { own } from './own';
import { sameId } from './same-id';
import { closeWaitModals } from './wait-modals';

/** The endpoint that takes error reports. */
export const REPORTS = 'ErrorHandler/Set';

/** Their replies hold tokens. */
const TOKEN_ENDPOINTS = /token|CreateTemporaryUser|\/jwt/i;

/** What an error report may tell of a failed request. */
export function failedState(request: FailedRequest, address: string): Partial<FailedRequest> {
  const { readyState, status, statusText, responseText, responseJSON } = request;
  const state = { readyState, status, statusText };
  return TOKEN_ENDPOINTS.test(address) ? state : { ...state, responseText, responseJSON };
}

/** The servers' last word, as for a record that is gone. A login, a better line or patience would change the others. */
export const isRefusal = ({ status = 0 }: Partial<FailedRequest>): boolean =>
  status >= 400 && status < 500 && ![401, 408, 429].includes(status);

/** What was asked may be done all the same: a proxy that gives up answers in the place of servers that work on. */
export const isLineFailure = (status?: number): boolean => status === 0 || Number(status) >= 500;

/** The status text of a request whose customer has gone before its outcome came. */
export const ABORTED = 'abort';

/** Shows what the servers have said of a failure, and tells whether nothing is left to say: of an aborted one there isn't. */
export function showServersWords(failure?: FailedRequest): boolean {
  if (failure?.statusText === ABORTED) {
    closeWaitModals();
    loader.stop();
    return true;
  }
  const error = own<unknown>(failure?.responseJSON, 'error');
  if (!error) return false;
  if (sameId(own<unknown>(failure?.responseJSON, 'errno'), 409)) tellOfConflict();
  else {
    closeWaitModals();
    vrel.popup.unknown_error(readableError(error), true);
  }
  return true;
}

/** Shows why something has failed. Only silence is put down to the line. */
export function showFailedRequest(failure?: FailedRequest): void {
  if (showServersWords(failure)) return;
  if (failure?.status === 0) vrel.popup.no_internet();
  else vrel.popup.unknown_error('try_again', true);
}

/** What keeps somebody from going on, as markup: the servers' own words, if they have said anything. */
export function reasonOf(failure?: Partial<FailedRequest>): string {
  const error = own<unknown>(failure?.responseJSON, 'error');
  if (error) return labelHtml(readableError(error));
  return label(failure?.status === 0 ? 'no_inet_text' : 'try_again');
}

/** Servers send a text, a text key, or a text for each language; what their database says is for nobody to read. */
export function readableError(error: unknown): string {
  const message = typeof error === 'string' ? error : JSON.stringify(error);
  if (message.includes('SQL')) return 'unknown_error';
  const hasLanguages = message.includes('{') && message.includes('}');
  return hasLanguages ? vrel.helpers.getText(message) : message;
}

/** Somebody else has changed what was sent: whatever is open rests on the old state. */
export function tellOfConflict(): void {
  const close = vrel.ele.btn('info', label('close'), () => vrel.modal.closeAll());
  vrel.popup.classic(label('409_error_title'), label('409_error_text'), false, [close]);
}
