import { ABORTED, failedState, isRefusal, REPORTS } from '../../pure/failed-request';
import { hashCode } from '../../pure/hash-code';
import { commonHeaders } from '../../pure/request-headers';
import type { MainQuestion, OfflineTask, Retries } from '../../types/request';
import { addressee } from './addressee';
import { chooseMode, sessionHeaders } from './authentication';
import { exchange } from './exchange';
import { mergeGlobals, openFields } from './fields';

/** Asks the main servers. With an offline method the device answers, or keeps the work, while they can't be reached. */
export function askMainServers(question: MainQuestion): void {
  const { target, answered, failed, isFinal, offline = {} } = question;
  const url = `${options.uri.getPlatform()}api/v4/${target}`;
  const app = question.replayed?.app ?? addressee();
  const fields = openFields(question.fields, app);
  const requestId = hashCode(url + JSON.stringify(fields));
  // A task that names no app is a session's, whichever app the guest visits by now.
  const isOfSession = !!question.replayed && !question.replayed.app;
  const mode = chooseMode(question.auth, isOfSession ? '' : app.origin);
  const kept = question.replayed ?? ((offline.method || {}) as Partial<OfflineTask>).arguments;
  let worksOffline = !!offline.method && !offline.sendsAnyway;
  let wasSilent = false;

  const send = exchange({
    url,
    method: 'POST',
    fields,
    mode,
    headers: (token) => ({
      ...sessionHeaders(mode, token, app),
      ...commonHeaders(time.timezone.getBrowserTimezone()),
      'x-qk-fqdn-origin': app.origin,
    }),
    timeout: question.timeout,
    isHandled: true, // the device may have the answer, and a failure is reported here
    isFinal,
    outlivesLogin: question.outlivesLogin,
    replayed: question.replayed,

    // Should it become a task after this, or stay one, the servers may have done the work already.
    beforeAttempt(form) {
      if (kept) kept.sentForm = form;
    },

    isServed(retries) {
      if (!worksOffline || !kesto_is_offline()) return false;
      // What bears a mark may have arrived already, when it was sent by an earlier press.
      if (kept && '_' in fields) kept.sentForm = $.param(fields);
      const retryOnline = (): void => sendAnyway(retries);
      kesto_handle_offline(requestId, offline.method, answered, failed, offline.answered, retryOnline, offline.group);
      return true;
    },

    answered(reply) {
      if (kept) delete kept.sentForm; // or another attempt would get this answer again
      mergeGlobals(reply);
      if (reply?.pdo_error) report('pdo_error');
      else if (offline.method) kesto_prepare_for_offline(requestId, offline.method, reply, offline.group);
      if (answered) answered(reply);
    },

    failed(failure, kind, errorText) {
      if (kind === ABORTED) {
        if (failed) failed(failure);
        return;
      }
      if (!isRefusal(failure)) offline.unanswered?.();
      if (worksOffline && !isRefusal(failure)) {
        wasSilent = kind === 'timeout';
        kesto_is_offline(true, (isReachable) => (isReachable ? sendAnyway(0) : send(0)), true);
        return;
      }
      if (!isFinal?.(failure)) report(kind, errorText, failedState(failure, target).responseText);
      if (failed) failed(failure);
    },
  });
  send(question.retries);

  function sendAnyway(retries: Retries): void {
    worksOffline = false;
    send(retries, wasSilent || undefined); // somebody has waited for a minute already
  }

  function report(kind: string, errorText = '', responseText?: string): void {
    if (target === REPORTS) return; // a report that fails would report itself for ever
    const message = { target, data: fields, responseText };
    vrel.errorHandler.set('vrel.request', `<strong>${kind}</strong>${errorText}`, 0, message);
  }
}
