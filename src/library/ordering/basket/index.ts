import { statusesIn } from '../../../pure/rows/order-status';
import { createObject, prepare, remove, set } from './entries';
import { meta } from './meta';
import { count, hasOneItem, save } from './store';
import { calculate } from './totals';

/** What a guest has chosen and not yet ordered. Its screen, `display`, and the road of an `order` are deferred. */
export const customerBasket = {
  /** After these an order counts as processed. */
  finishedStatuses: statusesIn('done', 'cancelled'),
  /** Rows with one of these cost nothing. */
  badStatuses: statusesIn('cancelled'),

  createObject,
  prepare,
  set,
  remove,
  save,
  meta,
  calculate,
  count,
  helpers: { hasOneItem },
};
