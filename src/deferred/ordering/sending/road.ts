import { isPublicViewActive, isWhiteLabelActive } from '../../../library/core/running-app';
import { stayHere } from '../../../library/core/trip';
import { showChange, storedOrderIds } from '../../../library/ordering/basket/store';
import { dropRestored, isClosed, keepRestored } from '../../../library/ordering/rules';
import { openDialogs } from '../../../library/ui/modal/stack';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { basketEntries } from '../../../pure/rows/basket';
import { runInTurn } from '../../../pure/run-all';
import type { Id } from '../../../types/content';
import type { Basket } from '../../../types/orders';
import { followTotal } from '../basket/screen';
import { chargedPrice } from './charged';
import { showNotAvailable } from './failures';
import { openNote } from './note';
import { watchBasket } from './other-tabs';
import { isOrdering, isSending, settleEarlier } from './send';

/** The last press that waits for a customer. */
let awaited: (() => void) | undefined;
/** The chooser that was opened last, and what it is about. */
let choosing: { articles: string; dialog: JQuery } | undefined;

/** Orders what a basket holds of one offer: the guest's, unless a plug-in brings its own. */
export function start(customBasket?: Basket | Unset, isRequestOrBooking?: unknown, offerId?: Id | Unset): void {
  if (isOrdering()) {
    if (isSending()) dropRestored(); // or the next order would go out on this payment
    return;
  }
  stayHere(); // or the order would go to the next app, should that come before it is sent
  watchBasket();
  const source = (): Basket => customBasket || basket;
  const offer = offerId || Object.keys(source())[0];
  const isRequest = isOn(isRequestOrBooking);

  const goOn = (): void => {
    const count = (): number => basketEntries(own(basket, offer)).length;
    const before = count();
    runInTurn(
      tasks(),
      (task, next) => task(source(), next, isRequest, offer),
      () => {
        // The open basket lies below the rules: whoever goes back must see the dish that a task has added. After any other
        // change only its total follows: plug-ins read there what a guest has written, and would read nothing next time.
        if (count() !== before) showChange();
        else followTotal();
        const chosen = own(source(), offer) ?? {};
        if (Object.keys(chosen).length) vrel.basket.order.validate(JSON.stringify(chosen), offer, isRequest);
        else keepRestored(source() === basket ? storedOrderIds(offer) : []);
      },
    );
  };
  // Before the rules: nobody is asked to pay for what the kitchen has already.
  if (openNote()) withCustomer(() => settleEarlier(own(source(), offer) ?? {}, goOn));
  else goOn();
}

/** Has the guest pass the offer's order rules, and hands on what they have passed. */
export function validate(articles: string, offerId: Id, isRequestOrBooking?: unknown): void {
  const price = chargedPrice(articles);
  const list = login.isLoggedIn() && !isPublicViewActive() && !isWhiteLabelActive() ? 'in' : 'out';
  const isInBasket = (): boolean => JSON.stringify(own(basket, offerId)) === articles;
  const wasInBasket = isInBasket();
  withCustomer(() => {
    // A new customer takes a while. Whoever has changed the basket meanwhile orders what it holds now.
    if (wasInBasket && !isInBasket()) {
      start('', isRequestOrBooking, offerId);
      return;
    }
    const before = openDialogs();
    const isChoosing = choosing?.articles === articles && before.is(choosing.dialog) && !vrel.rules.restorePassed;
    if (isOrdering() || isChoosing) return;
    // An account may have ended while its customer was choosing. They can still order, as a guest.
    const passed = (rules: object): void => {
      const chooser = openDialogs().filter('[data-rules-of]');
      withCustomer(() => {
        // Whoever has left the rules meanwhile may have changed the basket.
        if (chooser.is('[data-success="0"]')) return;
        vrel.basket.order.order(articles, offerId, rules, false, false, { price });
      });
    };
    // An offer without rules for guests throws: nothing of it can be ordered.
    const failed = (fault: unknown): void => {
      console.error(fault);
      if (isClosed(offerId)) showNotAvailable();
    };
    vrel.try(() => vrel.rules.check(articles, offerId, isOn(isRequestOrBooking), list, passed), failed);
    choosing = { articles, dialog: openDialogs().not(before).first() };
  });
}

/** A new temporary user takes a while. However often the guest presses meanwhile, the road goes on once. */
function withCustomer(goOn: () => void): void {
  awaited = goOn;
  loader.start();
  vrel.firebase.auth.create_fake_user(() => {
    const last = awaited;
    if (!last) return;
    awaited = undefined;
    loader.stop();
    last();
  });
}

/** The basket tasks of plug-ins: those that the business has put first, up to an empty name; then all others. */
function tasks() {
  const all = window.$KESTO_REGISTER_ORDER_BASKET_FUNCTION ?? {};
  const listed = `${global_settings.sales_basket_flow || ''},`.split(',');
  const first = listed.slice(0, listed.indexOf(''));
  const others = Object.keys(all).filter((name) => !first.includes(name));
  return [...first, ...others].flatMap((name) => own(all, name) ?? []);
}
