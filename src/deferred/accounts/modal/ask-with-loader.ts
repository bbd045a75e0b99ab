import { ask } from '../../../library/server/ask';
import { popup } from '../../../library/ui/popup';
import { isRefusal, showServersWords } from '../../../pure/failed-request';
import type { Fields } from '../../../types/request';

/**
 * Asks the main servers about a customer's mails, password or cards. A failure is shown, and leaves the dialog as it
 * is; `refusal` is the text key for a code or an address that the servers don't take.
 */
export function askWithLoader(target: string, fields: Fields, done: () => void, refusal?: string): void {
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
    isFinal: isRefusal,
    failed(failure) {
      loader.stop();
      if (refusal && failure && [403, 404].includes(failure.status)) popup.unknown_error(refusal);
      else if (!showServersWords(failure)) popup.unknown_error();
    },
  });
}
