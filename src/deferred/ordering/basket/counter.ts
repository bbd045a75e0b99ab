import { articleOf } from '../../../library/ordering/basket/entries';
import { div } from '../../../library/ui/elements/element';
import { icons } from '../../../library/ui/icons/icons';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { toast } from '../../../library/ui/toast';
import { parseJson } from '../../../pure/json';
import { labelHtml } from '../../../pure/label-html';
import { own } from '../../../pure/own';
import { equalTo, lineKeyOf } from '../../../pure/rows/basket';
import { sameId } from '../../../pure/same-id';
import type { Line } from './line-methods';

const USUAL_LIMIT = 20;
const FLASH = 80;
const TIME_TO_READ = 5000;

/** How many equal entries a line may have. */
export const countLimit = (): number =>
  Math.max(Number.parseInt(global_settings.ecommerce_max_articles as string, 10), 0) || USUAL_LIMIT;

/** The controls of a line write a count into its field, and `newValue` brings the basket in line with that. */
export const counter = {
  newValue(line: Line, field: JQuery | HTMLElement): void {
    const count = Number.parseInt(String($(field).val()), 10);
    setCount(line, count);
    const { length } = equalEntries(line);
    if (length && length < count) $(field).val(length); // a plug-in has refused some
  },

  click_basketPlus(this: Line): void {
    flash(this, '.plus');
    apply(this, shownCount(this) + 1);
  },

  click_basketMinus(this: Line): void {
    const count = shownCount(this) - 1;
    if (count < 1) takeAway(this);
    flash(this, '.minus');
    apply(this, count);
  },

  /**
   * Typing never removes a line, and an empty field waits for its number. These two are false when nothing was
   * left to do: what plug-ins have drawn must stay, with what the guest has written there, or is just tapping.
   */
  basketKeyUp(this: Line): boolean {
    return !!fieldOf(this)?.value && apply(this, shownCount(this));
  },

  basketBlur(this: Line): boolean {
    return !fieldOf(this)?.value && apply(this, 1);
  },

  click_basketRemove(this: Line): void {
    takeAway(this);
    setCount(this, 0);
  },
};

export function writeCount(field: HTMLInputElement, count: number): void {
  if (field.value !== String(count)) field.value = String(count); // else the caret would jump
  if (count > 99) field.style.setProperty('font-size', '13px', 'important');
  else if (field.hasAttribute('style')) field.removeAttribute('style');
}

/** The next line comes to stand there, and a double tap must not cost the guest that dish too. */
function takeAway({ $el }: Line): void {
  $el.remove();
  dropSecondPress();
}

const fieldOf = ({ $el }: Line) => $el.querySelector<HTMLInputElement>('input[type="number"]');

const shownCount = (line: Line): number => Math.max(Number.parseInt(fieldOf(line)?.value ?? '', 10) || 1, 1);

function flash({ $el }: Line, selector: string): void {
  const mark = $($el).find(selector).addClass('button-yellow');
  setTimeout(() => mark.removeClass('button-yellow'), FLASH);
}

function apply(line: Line, count: number): boolean {
  const field = fieldOf(line);
  if (!field) return false;
  const limit = limitOf(line);
  const isNew = Math.min(count, limit) !== equalEntries(line).length;
  if (count > limit && limit === countLimit()) nameLimit(limit);
  writeCount(field, Math.min(count, limit));
  line.newValue(line, $(field));
  return isNew;
}

/** Several lines may be cut at once, and guests press again. */
function nameLimit(limit: number): void {
  if ($('.basket-limit').length) return;
  toast.new(div('basket-limit', labelHtml('basket_limit', { '%limit%': limit })), icons.info, 'info', '', TIME_TO_READ);
}

/** An article that has moved to another offer would be added there, unseen: its line only shrinks. */
function limitOf(line: Line): number {
  const article = articleOf(parseJson(line.basketEntry).id_menu);
  const hasMoved = article && !sameId(article.id_menu_cart, line.offerID);
  return hasMoved ? Math.min(equalEntries(line).length, countLimit()) : countLimit();
}

/** The order ids of the equal entries that the line stands for. */
function equalEntries({ offerID, orderID, basketEntry }: Line): string[] {
  const held = own(basket, offerID) ?? {};
  return equalTo(held, held[orderID] ? lineKeyOf(held[orderID]) : basketEntry);
}

function setCount(line: Line, count: number): void {
  const { offerID, orderID, basketEntry } = line;
  const equal = equalEntries(line);
  if (Number.isNaN(count) || count === equal.length) return;

  for (let present = equal.length; present < count; present++) {
    basket_object = parseJson(basketEntry);
    vrel.basket.set();
  }
  // The line's own entry is the last to go.
  const surplus = equal.filter((id) => count < 1 || id !== orderID).slice(0, Math.max(equal.length - count, 0));
  for (const id of surplus) vrel.basket.remove(id, parseJson(basketEntry).id_menu, offerID);
  loader.animateIcon('success');
}
