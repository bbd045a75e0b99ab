import { sendable } from '../../pure/request-headers';
import type { AuthMode, FailedRequest, Fields, Retries, TimeLimit } from '../../types/request';

const PAUSE = 3000;

/** What both request layers have in common: one request, and how it may end. */
export interface Exchange {
  url: string;
  method: string;
  fields: Fields;
  mode: AuthMode;
  /** Asked anew for each attempt. */
  headers(token: string): Record<string, unknown>;
  timeout: TimeLimit;
  retries: Retries;
  /** Whether the caller deals with a failure itself; else the handler of all requests shows it. */
  isHandled: boolean;
  beforeAttempt?(): void;
  /** Asked before each attempt. True: the request has been dealt with on the device, and is not sent. */
  isServed?(): boolean;
  answered(reply: any): void;
  failed(request: FailedRequest, kind: string, errorText: string): void;
}

/** A customer's request needs a server token. When none can be had, it counts as sent and failed. */
export function exchange(task: Exchange): void {
  if (task.mode === 'FIREBASE' || task.mode === 'NO_AUTHENTICATION')
    task.fields.TEMP = vrel.firebase.auth.isRealUser() ? 0 : 1;
  const retries = task.retries === true ? 3 : Number(task.retries || 0);

  if (task.mode !== 'FIREBASE') send(task, '', retries);
  else
    vrel.firebase.auth.getToken(
      (token) => send(task, token, retries, true),
      () => task.failed({ readyState: 0, status: 0, statusText: 'error', responseText: '' }, 'error', ''),
    );
}

function send(task: Exchange, token: string, retries: number, mayRenew = false): void {
  if (task.isServed?.()) return;
  task.beforeAttempt?.();
  const { url, method, fields, isHandled } = task;

  $.ajax({
    url,
    method,
    data: fields,
    headers: sendable(task.headers(token)),
    timeout: limit(task.timeout),
    dataType: 'json',
    errorCallbackSet: isHandled,
  })
    .done((reply) => task.answered(reply))
    .fail(function (this: JQuery.AjaxSettings, request, kind, errorText) {
      const isRefused = mayRenew && request.status === 401;
      if (!isRefused && retries < 1) {
        task.failed(request, kind, errorText);
        return;
      }
      this.errorCallbackSet = true; // what may still turn into a success is not for the user's eyes
      if (isRefused) renew(task, token, retries);
      else {
        fields.retryAmount = retries - 1;
        setTimeout(() => send(task, token, retries - 1, mayRenew), PAUSE);
      }
    });
}

/** Sends once more with a fresh server token, or with the old one when there is no other, so that the failure shows. */
function renew(task: Exchange, refused: string, retries: number): void {
  vrel.firebase.auth.renewToken(
    (token) => send(task, token, retries),
    () => send(task, refused, retries),
  );
}

function limit(timeout: TimeLimit): number | undefined {
  if (timeout === undefined) return undefined;
  return timeout === true ? 15000 : Number(timeout || 0);
}
