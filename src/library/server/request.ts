import { failedState } from '../../pure/failed-request';
import { isUnset } from '../../pure/nothing';
import { commonHeaders } from '../../pure/request-headers';
import { cloudUrl } from '../../pure/server-bases';
import { closeWaitModals } from '../../pure/wait-modals';
import type { Answered, AuthMode, Failed, Fields, Open, Retries, TimeLimit } from '../../types/request';
import { chooseMode, sessionHeaders, shownApp } from './authentication';
import { exchange } from './exchange';
import { addGlobals, mergeGlobals, openFields } from './fields';

/** Sends a request to the cloud host of the running app. Without an error callback the user is told of a failure. */
export function request(
  target: string,
  obj?: Fields | Open,
  method?: string | Open,
  successCallback?: Answered,
  errorCallback?: Failed,
  autoLoader?: boolean | Open,
  timeout?: TimeLimit,
  retryAmount?: Retries,
  auth_with?: AuthMode | Open,
): void {
  const fields = openFields(obj);
  addGlobals(fields);
  const mode = auth_with === 'firebase' ? 'FIREBASE' : auth_with || chooseMode();
  const showsLoader = autoLoader === true;
  findTimezone();

  if (showsLoader && mode === 'FIREBASE') loader.start();
  exchange({
    url: cloudUrl(`api/${target}`),
    method: method || 'POST',
    fields,
    mode,
    headers: (token) => cloudHeaders(mode, token),
    timeout,
    retries: retryAmount,
    isHandled: !!errorCallback,

    beforeAttempt() {
      if (showsLoader) loader.start();
    },

    answered(reply) {
      if (reply?.pdo_error) {
        loader.stop();
        vrel.errorHandler.set('vrel.request', '<strong>pdo_error</strong>', 0, { target, data: fields });
        if (errorCallback) errorCallback(reply);
        return;
      }
      mergeGlobals(reply);
      if (showsLoader) loader.stop();
      if (successCallback) successCallback(reply);
    },

    failed(failure, kind, errorText) {
      if (showsLoader || !errorCallback) loader.stop();
      const message = failure.responseJSON?.error;
      if (errorCallback) {
        errorCallback(failure, errorText, message || 'Error');
        return;
      }
      if (message) return; // the handler of all requests shows it
      closeWaitModals();
      const { responseText, ...data } = failedState(failure, target);
      vrel.errorHandler.set('vrel.request', `<strong>${kind}</strong>${errorText}`, 0, { target, data, responseText });
      vrel.popup.no_internet();
    },
  });
}

function cloudHeaders(mode: AuthMode, token: string): Record<string, unknown> {
  const headers = { ...sessionHeaders(mode, token), ...commonHeaders(timezone) };
  if (mode !== 'QK_AUTH') headers['x-qk-fqdn-origin'] = fqdn;
  if (mode === 'kesto-token') Object.assign(headers, shownApp());
  if (mode === 'NO_AUTHENTICATION') headers.Authorization = 'Bearer ';
  return headers;
}

/** The owner's zone comes with the app's settings, which may arrive after the first request. */
function findTimezone(): void {
  if (!isUnset(globalThis.timezone)) return;
  try {
    globalThis.timezone = whitelabel.data.settings.timezone || '';
  } catch {
    globalThis.timezone = time.timezone.getBrowserTimezone();
  }
}
