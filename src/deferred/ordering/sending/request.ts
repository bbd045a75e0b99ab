import { getText } from '../../../library/core/get-text';
import { storage } from '../../../library/core/storage';
import { offerWithRules } from '../../../library/ordering/rules';
import { ask } from '../../../library/server/ask';
import { silenceFailure } from '../../../library/server/error-reports';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { eachRegistered } from '../../../pure/registry';
import type { Id } from '../../../types/content';
import type { OfferBasket, OrderReply } from '../../../types/orders';
import type { Failure } from './failures';

/** An order as it is sent. */
export interface Order {
  offerId: Id;
  articles: string;
  rules: string;
  tempUser: boolean;
  pressed: Pressed;
}

/** What the guest had before them when they pressed Order. */
export interface Pressed {
  price?: string;
  /** What they had chosen, when a plug-in has changed it after a refusal. */
  refused?: OfferBasket;
}

export type Reply = { data?: OrderReply; result?: unknown } | null | undefined;

/** What has come back: one of the two. */
interface Answer {
  reply?: Reply;
  failure?: Failure;
}

/** How articles travel. Plug-ins may have put an article's whole record into its entry. */
export const articlesText = (articles: unknown): string =>
  JSON.stringify(articles, (key, value) => (key === '__article' ? undefined : value));

/** What makes a repeat the same request as the first try. */
interface Marks {
  mark: string;
  PLAYER_ID: string;
}

/** Sends an order once. By its mark the platform tells a repeat from a later order. */
export function post({ offerId, articles, rules, tempUser }: Order, { mark, PLAYER_ID }: Marks): Promise<Answer> {
  const customer = carriesSession() ? vrel.firebase.auth.user : null;
  return new Promise((arrived) =>
    ask({
      target: 'Order/Send',
      fields: {
        PLAYER_ID,
        articles,
        offerId: offerWithRules(offerId),
        ruleAuthObject: rules,
        firebaseUserId: customer?.uid ?? '',
        firebaseEmail: customer?.email ?? '',
        TEMP: Number(tempUser),
        // When a kept connection breaks, the browser sends the request again by itself. With these the platform takes
        // that for a repeat, and a later order of the same things for a new one.
        retryAmount: 0,
        _: mark,
      },
      outlivesLogin: true, // the kitchen cooks it all the same
      answered(reply) {
        const { id_order_group, error } = reply?.data ?? {};
        // A reply that says neither yes nor no is as good as none, and one with neither member may be a proxy's.
        const status = reply?.data || reply?.result ? undefined : 200;
        arrived(id_order_group || error ? { reply } : { failure: { status, statusText: '', error: '' } });
      },
      failed(request, statusText, error) {
        silenceFailure(); // whoever sends the order reports it
        // A failure inside the platform has no status.
        const status: number | undefined = request?.status;
        arrived({ failure: { status, statusText: typeof statusText === 'string' ? statusText : '', error } });
      },
    }),
  );
}

/** Also when staff have logged in in another tab, of which this page knows nothing: the order stays the guest's. */
function carriesSession(): boolean {
  return login.isLoggedIn() || (login.qk_auth_setted() && storage.get('hotel') === fqdn.split('.')[0]);
}

/** What the guest reads until an order has its answer. */
export function waitingWords(articles: string): [words: string, icon: string] {
  try {
    const messages = eachRegistered('$KESTO_REGISTER_ORDER_SENDING_MESSAGE', (one) => one);
    const fitting = messages.find(({ condition }) => isOn(condition(parseJson(articles))));
    if (fitting) return [getText(fitting.title, true), fitting.icon];
  } catch (error) {
    console.error('A plug-in fails.', error);
  }
  return [label('sending_order'), 'kesto-icon kesto-icon-supplier'];
}
