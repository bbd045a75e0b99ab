import { isClosed, isOff, rules, takeRestored } from '../../../library/ordering/rules';
import { modal } from '../../../library/ui/modal';
import { openDialogs } from '../../../library/ui/modal/stack';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import type { OfferBasket, RuleAuthObject } from '../../../types/orders';
import { Choice, ruleOf } from './choice';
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
  const open = (): void => choose(parseJson(articles), offerId, isRequestOrBooking, in_out || 'out', successCallback);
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

/** The open chooser, if there is one. */
const rulesOf = (offerId: Id): JQuery => openDialogs().filter((_, dialog) => sameId(dialog.dataset.rulesOf, offerId));

/** Closes the open chooser, with what one of its rules asks above it. */
function leave(offerId: Id): void {
  const above = rulesOf(offerId).nextAll('.vrelModal').addBack();
  for (const dialog of above.get().reverse()) modal.close($(dialog));
}

function choose(
  articles: OfferBasket,
  offerId: Id,
  isRequestOrBooking: unknown,
  in_out: string,
  successCallback: (ruleAuthObject: RuleAuthObject) => void,
): void {
  // Who comes back from a payment page may have pressed Order before a plug-in brings back what they have paid. Nothing
  // else interrupts them: they may be paying.
  const isPaid = Object.keys(rules.restorePassed ?? {}).some((name) => isOn(ruleOf(name)?.buyable));
  if (!isPaid && rulesOf(offerId).length) return;
  const { restorePassed, restoreSelectedRules } = takeRestored(articles);
  if (restorePassed) leave(offerId);
  if (rulesOf(offerId).length) return;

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
