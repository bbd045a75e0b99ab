import { ask } from '../server/ask';

/** Fetches the payment cards that the customer has saved with the platform. */
export function getCreditCards(type: string, ok?: ((cards: any[]) => void) | null, fail?: (() => void) | null): void {
  ask({
    to: 'main',
    target: 'payments/AppUser/Get',
    fields: { type },
    answered: (reply) => (reply?.result ? ok?.(reply.result) : fail?.()),
    failed() {
      vrel.popup.no_internet();
      fail?.();
    },
  });
}
