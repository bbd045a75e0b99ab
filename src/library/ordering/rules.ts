import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { eachRegistered } from '../../pure/registry';
import { hasOwnRules } from '../../pure/rows/offer';
import type { Id } from '../../types/content';
import type { OfferBasket, Passed, RuleList } from '../../types/orders';
import { articles, offer } from '../content/cache/articles';
import { cache } from '../content/cache/cache';
import { observe } from '../content/view/observe';
import { isPublicViewActive } from '../core/running-app';

/** What a guest has to do before an offer's order is sent. The chooser itself is deferred: a first screen only asks. */
export const rules = {
  /** Where a plug-in puts the state of a chooser that it has saved. The next chooser takes it. */
  restorePassed: undefined as Passed | Unset,
  restoreSelectedRules: undefined as Id[] | Unset,

  /** The alternatives of an offer's list "out", or of "in" for those who are checked in. The caller may change them. */
  getRules(offerId: Id, type?: string | Unset): RuleList {
    return JSON.parse(JSON.stringify(listOf(offerId, type || 'out')));
  },

  isArticleBuyable(articleId: Id): boolean {
    if (!isPublicViewActive() && login.isLoggedIn()) return true;
    const offerId = cache.get('articles', 'id_menu_cart', articleId);
    return !isOff(offerId) && !hasNone(offerId);
  },
};

/** What a plug-in has passed for an order whose basket the page doesn't hold yet, as at the start of a group. */
let early: { passed: Passed | Unset; orderIds: string[] } | undefined;

/** Without any order it is dropped. */
export function keepRestored(orderIds: string[]): void {
  if (orderIds.length) early = { passed: rules.restorePassed, orderIds };
  else dropRestored();
}

/** Another member of the group must not get what was passed, and paid, for this one. Their offers may have the same ids. */
export function takeRestored(
  articles: OfferBasket,
): Partial<Pick<typeof rules, 'restorePassed' | 'restoreSelectedRules'>> {
  const { restorePassed, restoreSelectedRules } = rules;
  const isEarly = early?.passed && early.passed === restorePassed;
  if (isEarly && !early?.orderIds.some((orderId) => own(articles, orderId))) return {};
  dropRestored();
  return { restorePassed, restoreSelectedRules };
}

/** What was passed, and paid, belongs to one order: the next one asks anew. */
export function dropRestored(): void {
  delete rules.restorePassed;
  delete rules.restoreSelectedRules;
}

/**
 * Whether the business has switched the offer off, or emptied its list, as after closing time. One that has never set any
 * sees to orders itself.
 */
export const isClosed = (offerId: Id): boolean =>
  isOff(offerId) || (hasNone(offerId) && !!offer(offerWithRules(offerId)).publicOpts);

/** A table's code still opens its page. */
export const isOff = (offerId: Id): boolean => isOn(observe(offer(offerId)).disabled);

function hasNone(offerId: Id): boolean {
  const list = listOf(offerId, 'out');
  return Array.isArray(list) && !list.length;
}

/** Offers of the slides and of the side menu go by the rules of the view's only offer. */
export const offerWithRules = (id: Id): Id => (hasOwnRules(offer(id)) ? id : (articles.hasOnlyOneOffer()[1] ?? id));

function listOf(offerId: Id, type: string): RuleList {
  // Articles follow it, also where no element has shown the offer, as behind a table's code.
  let lists = parseJson(observe(offer(offerWithRules(offerId))).publicOpts);
  eachRegistered('$KESTO_REGISTER_ORDER_RULE_MODIFICATION', ({ fn, condition }) => {
    if (!condition || condition() === true) lists = fn() ?? lists;
  });
  return parseJson(own(lists, type) || [], false, true);
}
