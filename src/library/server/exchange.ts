import { ABORTED } from '../../pure/failed-request';
import { sendable } from '../../pure/request-headers';
import type { AuthMode, FailedRequest, Fields, ReplayedTask, Retries, TimeLimit } from '../../types/request';
import { type Asker, askerOf } from './asker';
import { addGlobals, withOwnGlobals } from './fields';

const PAUSE = 3000;

/** What both kinds of servers have in common: one request, and how it may end. */
export interface Exchange {
  url: string;
  method: string;
  fields: Fields;
  mode: AuthMode;
  /** Asked anew for each attempt. */
  headers(token: string): Record<string, unknown>;
  timeout: TimeLimit;
  /** Whether the caller deals with a failure itself; else the handler of all requests shows it. */
  isHandled: boolean;
  /** If an earlier attempt got no answer, its form goes out in place of the fields, as a repeat. */
  replayed?: ReplayedTask;
  beforeAttempt?(form: string): void;
  /** Asked before each attempt. True: the request has been dealt with on the device, and is not sent. */
  isServed?(retries: number): boolean;
  /** Whether a failure is the servers' last word, which isn't repeated. */
  isFinal?(request: FailedRequest): boolean;
  /** Its outcome counts also when whoever has asked is gone. */
  outlivesLogin?: boolean;
  answered(reply: any): void;
  failed(request: FailedRequest, kind: string, errorText: string): void;
}

/**
 * An attempt that failed may have done its work all the same. Servers do it only once when the next attempt has the
 * same form and is marked as a repeat, so the form is written once: the caller's record may change meanwhile.
 */
interface Running extends Exchange {
  form: string;
  isRepeat: boolean;
  asker: Asker;
}

/** Makes a request ready, and returns the function that sends it: at first, and again after it has failed. */
export function exchange(task: Exchange): (retries: Retries, timeout?: TimeLimit) => void {
  addGlobals(task.fields);
  if (task.mode === 'FIREBASE' || task.mode === 'NO_AUTHENTICATION')
    task.fields.TEMP = vrel.firebase.auth.isRealUser() ? 0 : 1;
  const asker = askerOf(task.mode);
  const sentForm = task.replayed?.sentForm;
  const answered = withOwnGlobals(task.answered);
  const running = { ...task, answered, form: sentForm ?? $.param(task.fields), isRepeat: !!sentForm, asker };
  return (retries, timeout = task.timeout) => {
    const repeats = retries === true ? 3 : Number(retries || 0);
    // Without a mark, a repeat would get the answer to the same question of some minutes ago. What went out stays the same.
    if (repeats && !running.isRepeat && !/(^|&)_=/.test(running.form)) running.form += `&_=${random.string(20)}`;
    start(Object.assign(running, { timeout }), repeats);
  };
}

/** A customer's request needs a server token. When none can be had, it counts as sent and failed. */
function start(task: Running, retries: number): void {
  if (task.mode !== 'FIREBASE') send(task, '', retries);
  // Before the token is asked for: that needs the network too.
  else if (!task.isServed?.(retries))
    vrel.firebase.auth.getToken(
      (token) => send(task, token, retries, true),
      () => failUnsent(task),
    );
}

function failUnsent(task: Running): void {
  conclude(task, () => task.failed(silence('error'), 'error', ''));
}

const silence = (statusText: string): FailedRequest => ({ readyState: 0, status: 0, statusText, responseText: '' });

/**
 * An outcome is for whoever has asked: the next one would see it, or find it on the device. A page that goes with them
 * hears nothing; one that lives on may be waiting.
 */
function conclude(task: Running, tell: () => void): void {
  if (isAwaited(task)) tell();
  else if (!task.asker.takesPageAlong()) task.failed(silence(ABORTED), ABORTED, '');
}

/** Unheard, a waiting change would stay on the device, and be done twice. */
const isAwaited = ({ outlivesLogin, replayed, asker }: Running): boolean =>
  !!(outlivesLogin || replayed) || asker.isListening();

function send(task: Running, token: string, retries: number, mayRenew = false): void {
  // A repeat would write the data of whoever has left into the account of the next, or in their name.
  if (!task.asker.isThere()) {
    failUnsent(task);
    return;
  }
  if (task.isServed?.(retries)) return;
  task.beforeAttempt?.(task.form);
  const transmit = (): void => attempt(task, token, retries, mayRenew);
  if (task.replayed?.onSend) task.replayed.onSend(task.form, transmit);
  else transmit();
}

function attempt(task: Running, token: string, retries: number, mayRenew: boolean): void {
  const { url, method, form, isRepeat, isHandled } = task;
  $.ajax({
    url,
    method,
    data: isRepeat ? `${form}&retryAmount=${retries}` : form,
    headers: sendable(task.headers(token)),
    timeout: limit(task.timeout),
    dataType: 'json',
    errorCallbackSet: isHandled,
  })
    .done((reply) => conclude(task, () => task.answered(reply)))
    .fail(function (this: JQuery.AjaxSettings, request, kind, errorText) {
      // What is somebody else's is not for the user's eyes, nor what may still turn into a success.
      this.errorCallbackSet ||= !isAwaited(task);
      const isRefused = mayRenew && request.status === 401 && task.asker.isThere();
      if (!isRefused) task.isRepeat = true;
      if (!isRefused && (retries < 1 || task.isFinal?.(request))) {
        if (task.replayed) task.replayed.failure = request;
        conclude(task, () => task.failed(request, kind, errorText));
        return;
      }
      this.errorCallbackSet = true;
      if (isRefused) renew(task, token, retries);
      else setTimeout(() => send(task, token, retries - 1, mayRenew), PAUSE);
    });
}

/** Sends once more with a fresh server token, or with the old one when there is no other, so that the failure shows. */
function renew(task: Running, refused: string, retries: number): void {
  vrel.firebase.auth.renewToken(
    (token) => send(task, token, retries),
    () => {
      // The hosted service signs out an account that is gone. It must hear that it was refused, not silence.
      const isGone = !task.asker.isThere();
      if (isGone) task.asker = askerOf('NO_AUTHENTICATION');
      send(task, refused, isGone ? 0 : retries);
    },
  );
}

function limit(timeout: TimeLimit): number | undefined {
  if (timeout === undefined) return undefined;
  return timeout === true ? 15000 : Number(timeout || 0);
}
