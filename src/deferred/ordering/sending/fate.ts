import { auth } from '../../../library/identity/auth';
import { ask } from '../../../library/server/ask';
import { parseJson } from '../../../pure/json';
import { entriesOf } from '../../../pure/rows/basket';
import { isTemporaryAddress } from '../../../pure/rows/customer';
import { userInfoOf } from '../../../pure/rows/order';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import type { OrderReply } from '../../../types/orders';
import { canAskFor, type Note, rememberOther } from './note';
import { whileWaiting } from './waiting';

/** What the platform says of an order that has got no answer. Without either member it lacks that order. */
export interface Fate {
  arrived?: OrderReply;
  /** Nobody can say it. */
  isUnknown?: 'silence' | 'refusal';
}

const LOOK_AGAIN = 3;

/** Asks whether the order of the note has arrived. */
export function lookFor(note: Note): Promise<Fate> {
  return new Promise((known) => {
    if (!canAskFor(note)) return known({ isUnknown: 'refusal' });
    ask({
      target: 'Order/FetchLast/Fetch',
      auth: 'firebase',
      retries: LOOK_AGAIN,
      answered(reply) {
        const newest: OrderReply = reply?.success || {};
        if (isNoted(newest, note)) return known({ arrived: newest });
        rememberOther(newest.id_order_group);
        known({});
      },
      failed: (request) => known({ isUnknown: request?.status === 0 ? 'silence' : 'refusal' }),
    });
  });
}

/** Like `lookFor`, while the guest waits. */
export function searchFor(note: Note): Promise<Fate> {
  return whileWaiting(label('searching_best_connection'), 'kesto-icon kesto-icon-globe', lookFor(note));
}

/**
 * Whether the customer's newest order is the one of the note. An order from another device may be unknown here, so it
 * must also hold what was sent. Of an account that was signed in to since, none is known: its own bear its address.
 */
function isNoted({ id_order_group: group, id_orders }: OrderReply, { known, articles, sender }: Note): boolean {
  if (!group || known.some((id) => sameId(id, group))) return false;
  if (!id_orders) return true;
  const rows = Object.values(id_orders);
  const { email } = userInfoOf(rows[0] ?? {});
  if (sender !== auth.user?.uid && email && !isTemporaryAddress(email)) return false;
  const holds = (article: Id): boolean => rows.some((row) => sameId(row.order_value, article));
  return entriesOf(parseJson(articles)).every(([, entry]) => holds(entry?.id_menu));
}
