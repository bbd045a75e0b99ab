import { createObject, prepare, remove, set } from './entries';
import { meta } from './meta';
import { count, hasOneItem, save } from './store';
import { calculate } from './totals';

/** What a guest has chosen and not yet ordered. Its screen, `display`, and the road of an `order` are deferred. */
export const customerBasket = {
  /** After these an order counts as processed. */
  finishedStatuses: ['finished', 'storno', 'wrong', 'deleted', 'calling', 'active'],
  /** Rows with one of these cost nothing. */
  badStatuses: ['storno', 'wrong', 'deleted'],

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
