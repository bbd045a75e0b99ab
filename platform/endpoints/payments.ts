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
  ['POST', 'CLOUD', 'api/kestoin/payments/cloud/AppUser/Card/Add', addCard],
  ['POST', 'MAIN', 'api/v4/payments/AppUser/Get', (call) => ({ result: recordOf(call).cards ?? [] })],
  ['POST', 'MAIN', 'api/v4/payments/AppUser/RemoveCreditCard', removeCard],
];

const recordOf = (call: Call): Row => own(call.state.customers, customerOf(call)) ?? {};

/** Only the demo's own plug-in asks for this, in place of a payment provider. It tells nothing but the brand. */
function addCard(call: Call): object {
  const record = recordOf(call);
  const cards: Row[] = record.cards ?? [];
  const ID = Math.max(0, ...cards.map((card) => card.ID)) + 1;
  call.state.customers[customerOf(call)] = {
    ...record,
    cards: [...cards, { ID, pmethod_brand: call.form.text('brand') }],
  };
  return {};
}

function removeCard(call: Call): object {
  const record = recordOf(call);
  record.cards = record.cards?.filter((card: Row) => !sameId(card.ID, call.form.text('id')));
  return {};
}
