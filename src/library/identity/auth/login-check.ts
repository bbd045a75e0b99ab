import type { Unset } from '../../../pure/nothing';
import { runAll } from '../../../pure/run-all';
import { deferredScripts } from '../../core/deferred-scripts';

type Answer = (() => void) | Unset;

const waiting: Answer[] = [];
let isStarted = false;

/**
 * Answers once whether there is a customer, temporary or registered. The first call asks the hosted service whom it
 * remembers, as soon as the scripts behind the first screen are there.
 */
export function isLoggedIn(successCallback?: Answer, errorCallback?: Answer): void {
  const { auth } = vrel.firebase;
  waitForLoginCheckDone(() => {
    const answer = auth.user ? successCallback : errorCallback;
    if (answer) answer();
  });
  if (isStarted || auth.login_check_done) return;
  isStarted = true;
  const done = (): void => {
    auth.login_check_done = true;
    runAll(waiting.splice(0));
  };
  // Guests can order even where the service has no accounts to offer.
  const failed = (error: unknown): void => {
    console.error('The login check fails.', error);
    done();
  };
  const check = (): void => vrel.try(() => auth.followSignIns(done), failed);
  deferredScripts.when('client', () => deferredScripts.when('deferred', check));
}

/** Waits until it is known who the customer is, and leaves it to others to ask. */
export function waitForLoginCheckDone(callback?: Answer): void {
  if (!vrel.firebase.auth.login_check_done) waiting.push(callback);
  else if (callback) callback();
}
