import { getText } from '../../../library/core/get-text';
import { storage } from '../../../library/core/storage';
import { offerWithRules } from '../../../library/ordering/rules';
import { ask } from '../../../library/server/ask';
import { errorHandler, silenceFailure } from '../../../library/server/error-reports';
import { modal } from '../../../library/ui/modal';
import { popup } from '../../../library/ui/popup';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { oneAtATime } from '../../../pure/one-at-a-time';
import { registered } from '../../../pure/registry';
import { entriesOf } from '../../../pure/rows/basket';
import type { Id } from '../../../types/content';
import type { OfferBasket, OrderReply } from '../../../types/orders';
import { type Failure, showFailure, showUnconfirmed } from './failures';
import { canAskFor, dropNote, isNoted, isOrderedAlready, type Note, openNote, rememberOther, writeNote } from './note';
import { isOutdated } from './other-tabs';
import { checkReply } from './outcome';
import { showOrderedAlready, showUnsent } from './thanks';

// One order at a time, from `order` to its outcome: in this page by `isUnderway`, among tabs by taking turns, and over
// a reload by the note. Nothing goes out while a note is open, unless the platform has said that it lacks that order.

/** An order as it is sent. */
interface Order {
  articles: string;
  offerId: Id;
  rules: string;
  tempUser: boolean;
  /** Sends other articles under the same rules. */
  again(articles: string): void;
}

/** Whatever still reports the order as ready so soon after its reply means the same one. */
const ECHO = 1500;
const LOOK_AGAIN = 3;
const SECOND_ICON = 'kesto-icon kesto-icon-ok';

const inTurn = oneAtATime('order');
let isUnderway = false;
let endTurn: (() => void) | undefined;

export const isOrdering = (): boolean => isUnderway;

/** Sends the articles once. A call while another order is under way is dropped. */
export function order(
  articles: string,
  offerId: Id,
  ruleAuthObject?: object | Unset,
  forceNoAuth?: unknown,
  tempUser?: unknown,
): void {
  if (isUnderway || globalThis.$PENDING_ORDER) return;
  const chosen: OfferBasket = JSON.parse(JSON.stringify(parseJson(articles)));
  for (const member of Object.values(chosen)) delete member?.__article;
  const outgoing: Order = {
    articles: JSON.stringify(chosen),
    offerId,
    rules: JSON.stringify(ruleAuthObject || {}),
    tempUser: isOn(tempUser),
    again: (others) => vrel.basket.order.order(others, offerId, ruleAuthObject, forceNoAuth, tempUser),
  };

  begin();
  withPushId(() =>
    whenSettled(chosen, () => {
      const isSentAlready = isOrderedAlready(offerId, chosen);
      if (!isSentAlready && !isOutdated(offerId, parseJson(articles))) return send(outgoing);
      end();
      if (!isSentAlready) return vrel.basket.order.failed([{ msg: 'order_basket_changed' }]);
      showOrderedAlready();
      if (entriesOf(chosen).some(([orderId]) => basket[offerId]?.[orderId])) showUnsent();
    }),
  );
}

/** For a press on Order while a note is open: goes on only when that order has not arrived. */
export function settleEarlier(chosen: OfferBasket, goOn: () => void): void {
  if (isUnderway) return;
  begin();
  whenSettled(chosen, () => {
    end();
    goOn();
  });
}

/**
 * Completes the order that a reload has cut off, if it has arrived. Else the note stays for the next press: the platform
 * may still be at work.
 */
export function resume(): void {
  if (!openNote()) return;
  inTurn((release) => {
    const note = openNote();
    if (!note) return release();
    const answered = (arrived?: OrderReply): void => {
      release();
      // A press that has come meanwhile asks for itself.
      if (arrived && !isUnderway) complete(note, { data: arrived });
    };
    lookFor(note, answered, release);
  });
}

/** For payment plug-ins: the platform finishes an order that waited for its payment only when it hears this. */
export function orderSuccessful(orderGroupId: Id): void {
  ask({ target: 'Order/OrderSuccessful', fields: { id: orderGroupId }, retries: 3, failed: silenceFailure });
}

function begin(): void {
  isUnderway = globalThis.$PENDING_ORDER = true;
  loader.start();
}

/** Comes before the outcome is shown, where plug-ins may fail or order again. */
function end(hasReply = false): void {
  isUnderway = false;
  globalThis.$PENDING_ORDER = hasReply;
  if (hasReply) setTimeout(() => (globalThis.$PENDING_ORDER = isUnderway), ECHO);
  endTurn?.();
  loader.stop();
}

/** The answers of the staff reach a device by its push id. */
function withPushId(goOn: () => void): void {
  const { user, user_data } = vrel.firebase.auth;
  let isWaiting = true;
  const once = (): void => {
    if (!isWaiting) return;
    isWaiting = false;
    goOn();
  };
  if (!user || (user_data.profile?.PLAYER_ID && my_player_id)) once();
  else vrel.try(() => vrel.plugins.onesignal.enable(once), once);
}

/**
 * Waits for the turn, and then for the fate of an earlier order. Unless it goes on, this is the end. The note stays: the
 * order may yet arrive while the guest passes the rules.
 */
function whenSettled(chosen: OfferBasket, goOn: () => void): void {
  inTurn((release, isOtherTabSending) => {
    endTurn = release;
    const note = openNote();
    if (!note) return goOn();
    const holdBack = (isSilent: boolean): void => {
      end();
      showUnconfirmed(isSilent);
    };
    const answered = (arrived?: OrderReply): void => {
      if (!arrived) {
        if (isOtherTabSending) holdBack(false);
        else goOn();
        return;
      }
      // That tab will ask for the payment when its reply comes.
      if (isOtherTabSending) delete window.$KESTO_REGISTER_ON_PENDING_PAYMENT;
      end(true);
      complete(note, { data: arrived });
      const sent = parseJson(note.articles);
      if (entriesOf(chosen).some(([orderId]) => !sent[orderId])) showUnsent();
    };
    searchFor(note, answered, holdBack);
  });
}

function send(outgoing: Order): void {
  const { articles, offerId } = outgoing;
  const [words, icon] = waitingWords(articles);
  const waiting = modal.templates.please_wait(words, '', '', false, [icon, SECOND_ICON]);
  const customer = carriesSession() ? vrel.firebase.auth.user : null;
  const note = writeNote(offerId, articles);
  ask({
    target: 'Order/Send',
    fields: {
      PLAYER_ID: my_player_id || '',
      articles,
      offerId: offerWithRules(offerId),
      ruleAuthObject: outgoing.rules,
      firebaseUserId: customer?.uid ?? '',
      firebaseEmail: customer?.email ?? '',
      TEMP: Number(outgoing.tempUser),
      // When a kept connection breaks, the browser sends the request again by itself. With these the platform takes
      // that for a repeat, and a later order of the same things for a new one.
      retryAmount: 0,
      _: note.mark,
    },
    answered(reply) {
      modal.close(waiting);
      end(true);
      complete(note, reply);
    },
    failed(request, statusText, error) {
      modal.close(waiting);
      const failure = {
        isSilent: request?.status === 0,
        statusText: typeof statusText === 'string' ? statusText : '',
        error,
      };
      // A proxy that gives up answers in the platform's place, which may work on.
      const mayStillArrive = failure.isSilent || request?.status >= 500;
      if (!takeRefusal(outgoing, error)) recover(note, failure, mayStillArrive);
    },
  });
}

/** Also when staff have logged in in another tab, of which this page knows nothing: the order stays the guest's. */
function carriesSession(): boolean {
  return login.isLoggedIn() || (login.qk_auth_setted() && storage.get('hotel') === fqdn.split('.')[0]);
}

function waitingWords(articles: string): [words: string, icon: string] {
  try {
    const messages = Object.values(window.$KESTO_REGISTER_ORDER_SENDING_MESSAGE ?? {});
    const fitting = messages.find(({ condition }) => isOn(condition(parseJson(articles))));
    if (fitting) return [getText(fitting.title, true), fitting.icon];
  } catch (error) {
    console.error('A plug-in fails.', error);
  }
  return [label('sending_order'), 'kesto-icon kesto-icon-supplier'];
}

/** Other tabs learn of stored things one by one: the note goes last, so that they always find it or the completed order. */
function complete({ offerId, articles }: Note, reply: { data?: OrderReply }): void {
  try {
    checkReply(offerId, reply, articles);
  } finally {
    dropNote();
  }
}

/** Deals with the failures which say for certain that no order was made. */
function takeRefusal({ articles, again }: Order, error: unknown): boolean {
  if (typeof error !== 'string') return false;
  const [name, value] = error.split(':');
  const handler = error.includes('catchable_error_') && registered('$KESTO_REGISTER_ORDER_CATCHABLE_ERROR', name);
  if (!handler && !error.includes('missing_')) return false;
  dropNote();
  end();
  const retry = (others?: OfferBasket | Unset): void => again(others ? JSON.stringify(others) : articles);
  try {
    if (handler) handler(parseJson(articles), retry, value);
    else popup.unknown_error(error);
  } catch (fault) {
    console.error(`The handler of "${name}" fails.`, fault);
    if (!isUnderway) popup.unknown_error();
  }
  return true;
}

/** After any other failure the order may have arrived all the same. */
function recover(note: Note, failure: Failure, mayStillArrive: boolean): void {
  errorHandler.log('Order', 'Order/FetchLast/Fetch', 2837, failure.statusText);
  const giveUp = (): void => {
    end();
    showFailure(failure);
  };
  const answered = (arrived?: OrderReply): void => {
    if (arrived) {
      end(true);
      complete(note, { data: arrived });
      return;
    }
    if (!mayStillArrive) dropNote();
    giveUp();
  };
  searchFor(note, answered, giveUp);
}

/** Like `lookFor`, while the guest waits. */
function searchFor(note: Note, answered: (arrived?: OrderReply) => void, failed: (isSilent: boolean) => void): void {
  const icons = ['kesto-icon kesto-icon-globe', SECOND_ICON];
  const waiting = modal.templates.please_wait(label('searching_best_connection'), '', '', false, icons);
  const afterwards =
    <Result>(step: (result: Result) => void) =>
    (result: Result): void => {
      modal.close(waiting);
      step(result);
    };
  lookFor(note, afterwards(answered), afterwards(failed));
}

/** Asks whether the order of the note has arrived. */
function lookFor(
  note: Note,
  answered: (arrived: OrderReply | undefined) => void,
  failed: (isSilent: boolean) => void,
): void {
  if (!canAskFor(note)) {
    failed(false);
    return;
  }
  ask({
    target: 'Order/FetchLast/Fetch',
    auth: 'firebase',
    retries: LOOK_AGAIN,
    answered(reply) {
      const newest: OrderReply = reply?.success || {};
      if (isNoted(newest, note)) return answered(newest);
      rememberOther(newest.id_order_group);
      answered(undefined);
    },
    failed: (request) => failed(request?.status === 0),
  });
}
