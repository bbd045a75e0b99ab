import { sendable } from '../../pure/request-headers';
import type { AuthMode, FailedRequest, Fields, ReplayedTask, Retries, TimeLimit } from '../../types/request';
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
  /** The uid of the customer in whose name it was asked. */
  customer?: string;
}

/** Makes a request ready, and returns the function that sends it: at first, and again after it has failed. */
export function exchange(task: Exchange): (retries: Retries, timeout?: TimeLimit) => void {
  addGlobals(task.fields);
  if (task.mode === 'FIREBASE' || task.mode === 'NO_AUTHENTICATION')
    task.fields.TEMP = vrel.firebase.auth.isRealUser() ? 0 : 1;
  const customer = task.mode === 'FIREBASE' ? vrel.firebase.auth.user?.uid : undefined;
  const sentForm = task.replayed?.sentForm;
  const answered = withOwnGlobals(task.answered);
  const running = { ...task, answered, form: sentForm ?? $.param(task.fields), isRepeat: !!sentForm, customer };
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
  task.failed({ readyState: 0, status: 0, statusText: 'error', responseText: '' }, 'error', '');
}

function send(task: Running, token: string, retries: number, mayRenew = false): void {
  // After a sign-in or sign-out, a repeat would write one customer's data into the account of the next.
  if (task.customer && task.customer !== vrel.firebase.auth.user?.uid) {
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
    .done((reply) => task.answered(reply))
    .fail(function (this: JQuery.AjaxSettings, request, kind, errorText) {
      const isRefused = mayRenew && request.status === 401;
      if (!isRefused) task.isRepeat = true;
      if (!isRefused && (retries < 1 || task.isFinal?.(request))) {
        if (task.replayed) task.replayed.failure = request;
        task.failed(request, kind, errorText);
        return;
      }
      this.errorCallbackSet = true; // what may still turn into a success is not for the user's eyes
      if (isRefused) renew(task, token, retries);
      else setTimeout(() => send(task, token, retries - 1, mayRenew), PAUSE);
    });
}

/** Sends once more with a fresh server token, or with the old one when there is no other, so that the failure shows. */
function renew(task: Running, refused: string, retries: number): void {
  vrel.firebase.auth.renewToken(
    (token) => send(task, token, retries),
    () => {
      // The hosted service may have signed out an account that is gone. It must hear that it was refused, not silence.
      task.customer = undefined;
      send(task, refused, retries);
    },
  );
}

function limit(timeout: TimeLimit): number | undefined {
  if (timeout === undefined) return undefined;
  return timeout === true ? 15000 : Number(timeout || 0);
}
