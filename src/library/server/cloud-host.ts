import { ABORTED, failedState } from '../../pure/failed-request';
import { isUnset } from '../../pure/nothing';
import { commonHeaders } from '../../pure/request-headers';
import { cloudUrl } from '../../pure/server-bases';
import { closeWaitModals } from '../../pure/wait-modals';
import type { Addressee, AuthMode, CloudQuestion } from '../../types/request';
import { popup } from '../ui/popup';
import { addressee } from './addressee';
import { appHeaders, chooseMode, sessionHeaders } from './authentication';
import { exchange } from './exchange';
import { mergeGlobals, openFields } from './fields';

/** Asks the cloud host of the running app. */
export function askCloudHost(question: CloudQuestion): void {
  const { target, answered, failed, auth, withLoader } = question;
  const isHandled = !!failed && !question.showsFailure;
  const app = question.app ?? addressee();
  const fields = openFields(question.fields, app);
  const mode = chooseMode(auth, app.origin);
  findTimezone();

  if (withLoader && mode === 'FIREBASE') loader.start();
  const send = exchange({
    url: cloudUrl(`api/${target}`, app.origin || app.host),
    method: question.method || 'POST',
    fields,
    mode,
    headers: (token) => cloudHeaders(mode, token, app),
    timeout: question.timeout,
    isHandled,
    isFinal: question.isFinal,
    outlivesLogin: question.outlivesLogin,

    beforeAttempt() {
      if (withLoader) loader.start();
    },

    answered(reply) {
      if (reply?.pdo_error) {
        loader.stop();
        vrel.errorHandler.set('vrel.request', '<strong>pdo_error</strong>', 0, { target, data: fields });
        if (failed) failed(reply);
        if (question.showsFailure) popup.unknown_error();
        return;
      }
      mergeGlobals(reply);
      if (withLoader) loader.stop();
      if (answered) answered(reply);
    },

    failed(failure, kind, errorText) {
      if (withLoader || !isHandled) loader.stop();
      const message = failure.responseJSON?.error;
      if (failed) failed(failure, errorText, message || 'Error');
      if (isHandled || message || kind === ABORTED) return; // the handler of all requests shows a server's message
      closeWaitModals();
      const { responseText, ...data } = failedState(failure, target);
      vrel.errorHandler.set('vrel.request', `<strong>${kind}</strong>${errorText}`, 0, { target, data, responseText });
      popup.no_internet();
    },
  });
  send(question.retries);
}

function cloudHeaders(mode: AuthMode, token: string, app: Addressee): Record<string, unknown> {
  const headers = { ...sessionHeaders(mode, token, app), ...commonHeaders(timezone) };
  if (mode !== 'QK_AUTH') headers['x-qk-fqdn-origin'] = app.origin;
  if (mode === 'kesto-token') Object.assign(headers, appHeaders(app));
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
