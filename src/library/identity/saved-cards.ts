import type { Unset } from '../../pure/nothing';
import { ask } from '../server/ask';
import { popup } from '../ui/popup';

/** Fetches the payment cards that the customer has saved with the platform. */
export function getCreditCards(type: string, ok?: ((cards: any[]) => void) | Unset, fail?: (() => void) | Unset): void {
  ask({
    to: 'main',
    target: 'payments/AppUser/Get',
    fields: { type },
    auth: vrel.firebase.auth.user && 'FIREBASE',
    answered(reply) {
      if (reply?.result && ok) ok(reply.result);
      if (!reply?.result && fail) fail();
    },
    failed() {
      popup.no_internet();
      if (fail) fail();
    },
  });
}
