import { own } from '../../src/pure/own';
import { sameId } from '../../src/pure/same-id';
import type { Row } from '../business/content';
import type { Call } from '../server/call';
import { customerOf } from '../server/caller';
import type { Route } from '../server/route';

/** What customers have left to spend, and the cards that a payment service keeps for them. */
export const paymentRoutes: Route[] = [
  [
    'POST',
    'CLOUD',
    'api/kestoin/payments/cloud/AppUser/Credit/Open/Get',
    (call) => ({ result: recordOf(call).credit ?? '0' }),
  ],
  ['POST', 'MAIN', 'api/v4/payments/AppUser/Get', (call) => ({ result: recordOf(call).cards ?? [] })],
  ['POST', 'MAIN', 'api/v4/payments/AppUser/RemoveCreditCard', removeCard],
];

const recordOf = (call: Call): Row => own(call.state.customers, customerOf(call)) ?? {};

function removeCard(call: Call): object {
  const record = recordOf(call);
  record.cards = record.cards?.filter((card: Row) => !sameId(card.ID, call.form.text('id')));
  return {};
}
