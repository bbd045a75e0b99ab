import { ask } from '../../library/server/ask';
import { showFailedRequest } from '../../pure/failed-request';
import type { Unset } from '../../pure/nothing';

/** Fetches the payment cards that the customer has saved with the platform. */
export function getCreditCards(type: string, ok?: ((cards: any[]) => void) | Unset, fail?: (() => void) | Unset): void {
  ask({
    to: 'main',
    target: 'payments/AppUser/Get',
    fields: { type },
    auth: vrel.firebase.auth.user && 'FIREBASE',
    answered(reply) {
      if (reply?.result && ok) ok(Object.values(reply.result)); // one with gaps comes as a record
      if (!reply?.result && fail) fail();
    },
    failed(failure) {
      showFailedRequest(failure);
      if (fail) fail();
    },
  });
}
