import { ask } from '../../../library/server/ask';
import { popup } from '../../../library/ui/popup';
import type { Fields } from '../../../types/request';

/** Asks about a customer's mails, password or cards, behind the loader. A failure is shown, and leaves the dialog as it is. */
export function askMainServers(target: string, fields: Fields, done: () => void): void {
  loader.start();
  ask({
    to: 'main',
    target,
    fields,
    auth: vrel.firebase.auth.user && 'FIREBASE',
    retries: 3,
    answered() {
      loader.stop();
      done();
    },
    failed: () => popup.unknown_error(),
  });
}
