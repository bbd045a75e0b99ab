import { offer } from '../../../library/content/cache/articles';
import type { Args } from '../../../library/content/renderer/args';
import { forAllRows } from '../../../library/content/renderer/copies';
import type { Drawing } from '../../../library/content/renderer/drawing';
import { onTap } from '../../../library/content/renderer/on-tap';
import { picturePart } from '../../../library/content/renderer/picture-part';
import { addBlock, type Template } from '../../../library/content/renderer/template';
import { articleOf } from '../../../library/ordering/basket/entries';
import { isClosed, rules } from '../../../library/ordering/rules';
import { pressInside } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { attr, div, newElement } from '../../../library/ui/elements/element';
import { join, part } from '../../../library/ui/elements/part';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { equalTo } from '../../../pure/rows/basket';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';

/** What lines are made of. Templates of plug-ins use them too. */
export const blocks = {
  getPicture(element: JQuery, drawing: Drawing): JQuery {
    const ofArticle = { ...drawing, column: (name: string) => `localCache.${name}` };
    return join(
      element,
      picturePart(ofArticle, 'menu_pics', { classes: 'square: isSquare(localCache.menu_pics_type)' }),
    );
  },

  getTextContainer(element: JQuery): JQuery {
    const classes = "{ 'text-container-text-only': !hasPicture(localCache.menu_pics) }";
    const text = part('div', 'text_container', { 'v-bind:class': classes }, [
      part('div', 'menu_name', { ':html': 'getTitle()' }),
      part('div', 'menu_short_desc', { ':html': 'locale(localCache.menu_short_desc)' }),
    ]);
    return join(element, text);
  },

  getPricing(element: JQuery, { args }: Drawing): JQuery {
    return join(
      element,
      part('div', 'price_container', { ':html': 'getPricingOutput()', ...onTap(args, 'menu_price') }),
    );
  },
};

/** An article with its comment and its price, and how many of it the basket holds. */
export const fillLine: Template = forAllRows((line, drawing) => {
  const { args } = drawing;
  const hasCounter = !isOn(args.with_amount) && !isOn(args.no_amount);
  const counter = hasCounter
    ? div('col-md-2 col-xs-1 kesto-basket-counter', controls(args))
    : div('col-md-none col-xs-none kesto-basket-counter');

  const article = div(`${hasCounter ? 'col-md-10 col-xs-11' : 'col-md-12 col-xs-12'} article-container`);
  attr(article, { 'v-bind:class': "{ 'edit-active': isEditActive() }" }).addClass(statusOf(drawing));
  if (!isOn(args.no_picture)) addBlock('basketItems', 'getPicture', article, drawing);
  addBlock('basketItems', 'getTextContainer', article, drawing);
  join(article, part('div', 'basket-comment', { ':html': 'getBasketComment()' }));
  addBlock('basketItems', 'getPricing', article, drawing);
  const fault = faultOf(drawing);
  if (fault) join(article, faultNote(fault));
  pressInside(counter[0]);
  return join(line, counter, article);
});

/** All that the markup of a line depends on, besides its taps. */
export function lineOptions(drawing: Drawing): unknown[] {
  const { with_amount, no_amount, no_picture } = drawing.args;
  return [with_amount, no_amount, no_picture, statusOf(drawing), faultOf(drawing)];
}

const statusOf = ({ args }: Drawing): string => String(parseJson(args.data?.basketEntry).order_status ?? '');

/** Why the platform would refuse the whole order: the guest must see what to take out. */
function faultOf({ id, args }: Drawing): string {
  const article = articleOf(id);
  if (!article || isOn(args.with_amount) || isOn(args.no_amount)) return '';
  const home = offer(article.id_menu_cart);
  if ([article.disabled, home.disabled, home.deleted].some(isOn)) return 'basket_error_disabled';
  const { offerID = article.id_menu_cart } = args.data ?? {};
  const isInPlace = sameId(offerID, article.id_menu_cart);
  // Whoever draws a whole basket has looked already.
  const mayBeClosed = !isInPlace || args.isClosed !== false;
  if (mayBeClosed && !rules.isArticleBuyable(id) && isClosed(article.id_menu_cart)) return 'basket_error_closed';
  const rulesOf = (offer: Id): string => JSON.stringify(rules.getRules(offer));
  return isInPlace || rulesOf(offerID) === rulesOf(article.id_menu_cart) ? '' : 'basket_error_moved';
}

/** The button of the basket finds `data-error`, and says that before the guest chooses a table and pays. */
function faultNote(fault: string): JQuery {
  const note = div('kesto-basket-sold-out', label(fault, null, true));
  return attr(note, { 'v-bind:data-error': `getTitle() + ': ' + label('${fault}')` });
}

/** No order can carry an article that has left the content: its line is only there to be removed. */
export function fillGoneLine(line: JQuery, { args }: Drawing): JQuery {
  const text = div('article-container', part('div', 'menu_name', '', label('article_does_not_exist', null, true)));
  const remove = btn('button-white button-small', label('remove', null, true));
  attr(remove, { 'v-on:click': handler(args, 'onRemove', 'click_basketRemove') });
  attr(line.addClass('kesto-basket-gone'), { 'data-error': 'article_does_not_exist' });
  return join(line, text, remove);
}

function controls(args: Args): JQuery[] {
  // Each line has the same ones: who only hears them needs the dish, too.
  const named = (name: string) => ({ 'v-bind:aria-label': `label('${name}') + ': ' + locale(localCache.menu_name)` });
  const button = (classes: string, name: string, tap: string): JQuery =>
    attr(newElement('i', '', classes), { role: 'button', tabindex: 0, ...named(name), 'v-on:click': tap });
  const typed = handler(args, 'onKeyUp', 'basketKeyUp');
  const field = attr(newElement('input'), {
    type: 'number',
    value: 1,
    inputmode: 'numeric',
    ...named('quantity'),
    ':keyup': typed,
    // What is pasted or dictated comes without a key.
    'v-on:input': args.bind.onKeyUp ? null : typed,
    ':blur': handler(args, 'onBlur', 'basketBlur'),
  });
  return [
    button('ion-plus plus', 'one_more', handler(args, 'onPlus', 'click_basketPlus')),
    field,
    button('ion-minus minus', 'one_less', handler(args, 'onMinus', 'click_basketMinus')),
  ].map((control) => div('col-md-4 col-xs-12', control));
}

/** The caller's own handler, or the usual one, of which the caller is told unless it says that nothing has happened. */
function handler({ bind }: Args, replaced: string, usual: string): string {
  if (bind[replaced]) return `click_${replaced}($event)`;
  return bind.onChange ? `${usual}() !== false && click_onChange()` : `${usual}()`;
}

/** Whoever draws a whole basket has counted already: it would take long if each line compared all entries. */
export function countOf({ count, data = {} }: Args): number {
  const others = () => equalTo(kesto_get_basket(data.offerID), data.basketEntry).filter((id) => id !== data.orderID);
  return count ?? 1 + others().length;
}
