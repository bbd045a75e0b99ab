import { dropRestored, isClosed, isOff, rules } from '../../../library/ordering/rules';
import { openDialogs } from '../../../library/ui/modal/stack';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import type { OfferBasket, RuleAuthObject } from '../../../types/orders';
import { Choice } from './choice';
import { Chooser } from './chooser';

/**
 * Lets the guest pass the order rules of an offer. `successCallback` gets what was passed, and again at each press on
 * Finish; it hears nothing of a guest who gives up. Throws for an offer that the public can't order from.
 */
export function check(
  articles: OfferBasket | string,
  offerId: Id,
  isRequestOrBooking: unknown,
  in_out: string | Unset,
  successCallback: (ruleAuthObject: RuleAuthObject) => void,
): void {
  const open = (): void => {
    if (!isChoosing(offerId))
      choose(parseJson(articles), offerId, isRequestOrBooking, in_out || 'out', successCallback);
  };
  if (vrel.firebase.auth.user) {
    open();
    return;
  }
  loader.start();
  vrel.firebase.auth.create_fake_user(() => {
    loader.stop();
    open();
  });
}

const isChoosing = (offerId: Id): boolean => openDialogs().is((_, dialog) => sameId(dialog.dataset.rulesOf, offerId));

function choose(
  articles: OfferBasket,
  offerId: Id,
  isRequestOrBooking: unknown,
  in_out: string,
  successCallback: (ruleAuthObject: RuleAuthObject) => void,
): void {
  const { restorePassed, restoreSelectedRules } = rules;
  dropRestored();

  const list = rules.getRules(offerId, in_out);
  const isEmpty = Array.isArray(list) && !list.length;
  if (isEmpty && in_out === 'out') throw new Error('No Public Rules found!');
  if (isEmpty && in_out === 'in') {
    successCallback({});
    return;
  }
  const total = vrel.basket.calculate.getBasketTotal(offerId, false, true, articles);
  const choice = new Choice(list, total, articles, restorePassed || {}, restoreSelectedRules || null, () =>
    rules.getRules(offerId, in_out),
  );
  // A copy: what the guest takes back later must not change an order that is on its way.
  const finished = (): void => successCallback({ p: { ...choice.passed }, s: choice.selected, in_out });
  const hasClosed = (): boolean => isOff(offerId) || (in_out === 'out' && isClosed(offerId));
  new Chooser(choice, offerId, isRequestOrBooking, finished, hasClosed).draw();
}
