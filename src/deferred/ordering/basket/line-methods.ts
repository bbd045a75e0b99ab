import { comments } from '../../../library/ordering/comments';
import { icon } from '../../../library/ui/elements/icon';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Id } from '../../../types/content';
import type { BasketEntry } from '../../../types/orders';

/** The instance of a line. It holds no state of its own: the basket is the truth. */
export interface Line {
  $el: HTMLElement;
  offerID: Id;
  /** Names the one of its equal entries that the line stands for. */
  orderID: string;
  /** What they all have in common, as JSON text. */
  basketEntry: string;
  newValue(line: Line, field: JQuery | HTMLElement): void;
}

const entryOf = ({ offerID, orderID }: Line) => own<BasketEntry>(kesto_get_basket(offerID), orderID);

/** What the bindings of a line call. Its entry may have left the basket meanwhile. */
export const lineMethods = {
  /** Of one article, without its options. */
  getPricingOutput(this: Line): string | 0 {
    const entry = entryOf(this);
    if (!entry) return 0;
    const price = vrel.basket.calculate.getItemTotal('', '', false, entry);
    return `${format.price(price)} ${escapeHtml(kesto_get_currency())}`;
  },

  getTitle(this: Line): string | false {
    const entry = entryOf(this);
    if (!entry) return false;
    const article = kesto_get_localCache('articles', entry.id_menu);
    const name = article ? locale(article.menu_name) : '';
    if (isUnset(entry.amount)) return name;
    const classes = Number(entry.amount) === 1 ? 'color-grey' : 'button-f-new-blue fw-600 underline';
    return `<span class="${classes}">${escapeHtml(entry.amount)}x</span> ${name}`;
  },

  /** The first of a list of comments. What is no such list shows as it was typed, brackets and all. */
  getBasketComment(this: Line): string | false {
    const entry = entryOf(this);
    if (!entry) return false;
    const written = entry.order_comment;
    const first = String(written).includes('[') && comments.getFirstComment(written);
    if (typeof first !== 'string') return written === '[]' ? '' : escapeHtml(written);
    return first && `<span>${icon('ion-ios-chatbubble-outline')}\u00a0«${escapeHtml(first)}»</span>`;
  },

  isEditActive(this: Line): boolean {
    return isOn(entryOf(this)?.isEditActive);
  },
};
