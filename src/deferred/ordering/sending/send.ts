import { articles as content } from '../../../library/content/cache/articles';
import { dropRestored } from '../../../library/ordering/rules';
import { ask } from '../../../library/server/ask';
import { errorHandler, silenceFailure } from '../../../library/server/error-reports';
import { isLineFailure, isRefusal } from '../../../pure/failed-request';
import { isOn } from '../../../pure/flag';
import { hashCode } from '../../../pure/hash-code';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { oneAtATime } from '../../../pure/one-at-a-time';
import { registered } from '../../../pure/registry';
import { basketEntries } from '../../../pure/rows/basket';
import type { Id } from '../../../types/content';
import type { OfferBasket, OrderReply } from '../../../types/orders';
import { placeOf } from '../rules/customer-block';
import { isChanged, withPutBack } from './changed';
import { chargedPrice } from './charged';
import { askForBoth, type Failure, showMissing, showOrderFailure, showUnconfirmed, showUnknown } from './failures';
import { type Fate, lookFor, searchFor } from './fate';
import {
  canAskFor,
  dropNote,
  isOrderedAlready,
  isRecent,
  isRepeat,
  keepNote,
  type Note,
  openNote,
  recallNote,
  takerOf,
  writeNote,
} from './note';
import { isOutdated } from './other-tabs';
import { checkReply, isOver } from './outcome';
import { articlesText, type Order, type Pressed, post, type Reply, waitingWords } from './request';
import { showChanged, showOrderedAlready, showPlace, showUnsent } from './thanks';
import { whileWaiting } from './waiting';

// One order at a time, from `order` to its outcome: in this page by `isUnderway`, among tabs by taking turns, and over
// a reload by the note. While a note is open, an order goes out only if the platform lacks the noted one, or if its guest
// wants both.

/** Tells the guest how it ended. It runs when nothing is under way any more: plug-ins may fail there, or order again. */
type Outcome = () => void;

/** Sends other articles under the same rules. */
type Again = (articles: string, pressed?: Pressed) => void;

interface Turn {
  end(): void;
  /** Another tab has been sending for so long that we no longer wait for it. */
  isOverdue: boolean;
}

/** Whatever still reports the order as ready so soon after its reply means the same one. */
const ECHO = 1500;
/** Between reports of a payment that get no answer. They go on for some six hours. */
const [FIRST_PAUSE, LONGEST_PAUSE, REPORTS] = [3000, 5 * 60_000, 80];

const inTurn = oneAtATime('order');
const takeTurn = (): Promise<Turn> => new Promise((taken) => inTurn((end, isOverdue) => taken({ end, isOverdue })));
let isUnderway = false;
/** An earlier order is looked up: the rules of the press that waits for it are still to come. */
let isSettling = false;

export const isOrdering = (): boolean => isUnderway;
export const isSending = (): boolean => isUnderway && !isSettling;

/** Sends the articles once. A call while another order is under way is dropped. */
export function order(
  articles: string,
  offerId: Id,
  ruleAuthObject?: object | Unset,
  forceNoAuth?: unknown,
  tempUser?: unknown,
  pressed?: Pressed,
): void {
  if (isUnderway || globalThis.$PENDING_ORDER) return;
  const chosen: OfferBasket = parseJson(articles);
  const outgoing: Order = {
    offerId,
    articles: articlesText(chosen),
    rules: JSON.stringify(ruleAuthObject || {}),
    tempUser: isOn(tempUser),
    pressed: { price: chargedPrice(articles), ...pressed },
  };
  const again: Again = (others, before = pressed) =>
    vrel.basket.order.order(others, offerId, ruleAuthObject, forceNoAuth, tempUser, before);
  deliver(outgoing, chosen, again);
}

/**
 * Takes one order from the last word of its guest to what they read of it. Meanwhile the page is covered: what goes out
 * must still be what the basket shows.
 */
async function deliver(outgoing: Order, chosen: OfferBasket, again: Again): Promise<void> {
  begin();
  const { turn, tell } = await whileWaiting(...waitingWords(outgoing.articles), async () => {
    await pushIdKnown();
    const turn = await takeTurn();
    const earlier = await settle(chosen, turn, () => again(JSON.stringify(chosen)), outgoing);
    return { turn, tell: earlier ?? withhold(outgoing.offerId, chosen) ?? (await send(outgoing, again)) };
  });
  end(turn);
  tell();
}

/** For a press on Order while a note is open: goes on only when that order has not arrived. */
export async function settleEarlier(chosen: OfferBasket, goOn: () => void): Promise<void> {
  if (isUnderway) return;
  begin();
  isSettling = true;
  const turn = await takeTurn();
  const tell = (await settle(chosen, turn, goOn)) ?? goOn;
  isSettling = false;
  end(turn);
  tell();
}

/**
 * Completes the order that a reload has cut off, if it has arrived. Else the note stays for the next press: the platform
 * may still be at work.
 */
export function resume(): void {
  recallNote(async () => {
    if (!openNote()) return;
    const turn = await takeTurn();
    const note = openNote();
    // A tab that still waits for its reply completes the order, and asks for the payment.
    const arrived = note && !turn.isOverdue && (await lookFor(note)).arrived;
    turn.end();
    // A press that has come meanwhile asks for itself, and so does the next visit to a member of a group that was left.
    if (arrived && !isUnderway && canAskFor(note)) completeLate(note, arrived);
  });
}

/**
 * For payment plug-ins: the platform finishes an order that waited for its payment only when it hears this, and until then
 * the staff read that it isn't paid.
 */
export function orderSuccessful(orderGroupId: Id): void {
  // On the way back from a payment page, plug-ins report before there is an app, and a group begins with its own page.
  let host = takerOf(orderGroupId);
  const report = (tries: number): void => {
    host ||= content.getActiveFqdn();
    // A line that is dead for long comes back while the guest still eats. After a reload the plug-in sees to it.
    const later = (): void => {
      if (tries < REPORTS) setTimeout(report, Math.min(FIRST_PAUSE * 2 ** tries, LONGEST_PAUSE), tries + 1);
    };
    // Another member of a group knows another order by that number.
    if (!host || content.getActiveFqdn() !== host) later();
    else
      ask({
        target: 'Order/OrderSuccessful',
        fields: tries ? { id: orderGroupId, retryAmount: REPORTS - tries } : { id: orderGroupId },
        outlivesLogin: true, // or it would be told again
        failed(request) {
          silenceFailure();
          if (!isRefusal(request)) later();
        },
      });
  };
  report(0);
}

function begin(): void {
  isUnderway = globalThis.$PENDING_ORDER = true;
  loader.start();
}

function end(turn: Turn): void {
  isUnderway = globalThis.$PENDING_ORDER = false;
  turn.end();
  loader.stop();
}

/** The answers of the staff reach a device by its push id. */
function pushIdKnown(): Promise<void> {
  const { user, user_data } = vrel.firebase.auth;
  return new Promise((known) => {
    if (!user || (user_data.profile?.PLAYER_ID && my_player_id)) known();
    else vrel.try(() => vrel.plugins.onesignal.enable(() => known()), known);
  });
}

/**
 * Finds out what has become of an earlier order. Unless the new one may follow it, this is the outcome. The note stays:
 * the order may yet arrive while the guest passes the rules.
 */
async function settle(
  chosen: OfferBasket,
  { isOverdue }: Turn,
  goOn: () => void,
  next?: Order,
): Promise<Outcome | undefined> {
  const note = openNote();
  if (!note) return undefined;
  const { arrived, isUnknown } = await searchFor(note);
  if (arrived)
    return () => {
      // That tab will ask for the payment when its reply comes.
      if (isOverdue) delete window.$KESTO_REGISTER_ON_PENDING_PAYMENT;
      completeLate(note, arrived, next, chosen);
    };
  if (note.isLetGo && !isOverdue) return undefined;
  if (isOverdue || (isUnknown && isRecent(note))) return () => showUnconfirmed(isUnknown === 'silence');
  // The platform may still be at work on an order that it lacks, and takes only the same one for a repeat.
  const mayDouble = isUnknown || (isRecent(note) && next && !isRepeat(note, next));
  if (!mayDouble) return undefined;
  return () =>
    askForBoth(() => {
      keepNote({ ...note, isLetGo: true });
      goOn();
    });
}

/** Sends nothing that has been ordered, or taken back, in another tab. */
function withhold(offerId: Id, chosen: OfferBasket): Outcome | undefined {
  if (isOrderedAlready(offerId, chosen)) return () => showOrderedAlready(offerId, chosen);
  if (isOutdated(offerId, chosen)) return () => vrel.basket.order.failed([{ msg: 'order_basket_changed' }]);
  return undefined;
}

async function send(outgoing: Order, again: Again): Promise<Outcome> {
  const earlier = openNote();
  const note = writeNote(outgoing);
  const { reply, failure } = await post(outgoing, note);
  if (!failure) return () => complete(note, reply);

  const refusal = refusalOf(outgoing, failure.error, again);
  if (refusal) {
    giveUp(note, earlier, true);
    return refusal;
  }

  // After any other failure the order may have arrived all the same.
  errorHandler.log('Order', 'Order/FetchLast/Fetch', 2837, failure.statusText);
  const { arrived, isUnknown } = await searchFor(note);
  if (arrived) return () => complete(note, { data: arrived });
  if (!mayStillArrive(failure, isUnknown)) giveUp(note, earlier, isRefusal(failure));
  return () => showOrderFailure(failure);
}

/** What was sent before may still arrive, unless the platform has refused the very same order. */
function giveUp(note: Note, earlier: Note | undefined, isRefused: boolean): void {
  if (earlier && !(isRefused && earlier.mark === note.mark)) keepNote(earlier);
  else dropNote(note);
}

/** A proxy may answer while the platform works on. Once the platform itself has failed, only its word counts. */
const mayStillArrive = ({ status }: Failure, isUnknown: Fate['isUnknown']): boolean =>
  status === undefined ? !!isUnknown : status < 400 || isLineFailure(status);

/**
 * Completes an order that was found since. Its guest may have changed their mind meanwhile, and pressed for other things;
 * on a new page they have pressed for nothing yet.
 */
function completeLate(earlier: Note, arrived: OrderReply, next?: Order, chosen?: OfferBasket): void {
  const note = withPutBack(earlier);
  const sent = parseJson(note.articles);
  const [hasChanged, hasMore] = [isChanged(note, next), basketEntries(chosen).some(([orderId]) => !sent[orderId])];
  // What was passed again for it, after a reload, is not for the next order.
  if (chosen && !next && !hasMore) dropRestored();
  complete(note, { data: arrived }, !!chosen);
  if (isOver(arrived, !!chosen)) {
    if (hasMore) showUnsent();
    return;
  }
  const [row = {}] = Object.values(arrived.id_orders ?? []);
  // They may sit elsewhere by now, unless they have just said the same again.
  const place = note.rules !== hashCode(next?.rules) && placeOf(row);
  if (place) showPlace(place);
  if (hasChanged) showChanged(hasMore);
  else if (hasMore) showUnsent();
}

/** Other tabs learn of stored things one by one: the note goes last, so that they always find it or the completed order. */
function complete(note: Note, reply: Reply, isPressed = true): void {
  globalThis.$PENDING_ORDER = true;
  setTimeout(() => (globalThis.$PENDING_ORDER = isUnderway), ECHO);
  try {
    checkReply(note, reply, isPressed);
  } finally {
    dropNote(note);
  }
}

/** What follows a failure which says for certain that no order was made. */
function refusalOf({ articles, pressed }: Order, error: unknown, again: Again): Outcome | undefined {
  if (typeof error !== 'string') return undefined;
  const [name, value] = error.split(':');
  const handler = error.includes('catchable_error_') && registered('$KESTO_REGISTER_ORDER_CATCHABLE_ERROR', name);
  if (!handler) return error.includes('missing_') ? () => showMissing(error) : undefined;
  const retry = (others?: OfferBasket | Unset): void =>
    again(others ? JSON.stringify(others) : articles, { refused: { ...pressed.refused, ...parseJson(articles) } });
  return () => {
    try {
      handler(parseJson(articles), retry, value);
    } catch (fault) {
      console.error(`The handler of "${name}" fails.`, fault);
      if (!isUnderway) showUnknown();
    }
  };
}
