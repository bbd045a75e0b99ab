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
