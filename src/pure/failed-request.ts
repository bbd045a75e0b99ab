import type { FailedRequest } from '../types/request';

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
