/*
 * Sends the signed-in customer to the server, one request at a time across all callers. A call
 * made meanwhile is not dropped but tries again each second until the turn is free.
 */
import type { Unset } from '../../../pure/nothing';
import { ask } from '../../server/ask';
import { errorHandler } from '../../server/error-reports';

let isSavingUser = false;

/** Enters the current customer in the app's customer table. */
export function save_new_user(withLoader = false, callback?: (() => void) | Unset, failed?: () => void): void {
  if (!vrel.firebase.auth.user) {
    errorHandler.log('save_new_user', 'not logged in but save_new_user triggered', 24, 'trace');
    return;
  }
  // Starts before the wait for a turn, so the loader covers that too.
  if (withLoader) loader.start();
  const end = (): void => {
    isSavingUser = false;
    if (withLoader) loader.stop();
  };
  const save = (): void => {
    if (isSavingUser) {
      setTimeout(save, 1000);
      return;
    }
    isSavingUser = true;
    const saved = (): void => {
      // The turn is given back first, so a callback that throws can't block later entries.
      end();
      if (callback) callback();
    };
    const unsaved = (): void => {
      end();
      if (failed) failed();
    };
    ask({ target: 'AppUser/Insert', auth: 'FIREBASE', retries: 3, answered: saved, failed: unsaved });
  };
  save();
}
