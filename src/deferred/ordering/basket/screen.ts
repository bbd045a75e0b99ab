import type { Instance } from '../../../library/content/view/view';
import { vue } from '../../../library/content/view/vue';
import { active } from '../../../library/core/active';
import { getText } from '../../../library/core/get-text';
import { safeMarkup } from '../../../library/core/safe-markup';
import { followers, hasOneItem } from '../../../library/ordering/basket/store';
import { isClosed } from '../../../library/ordering/rules';
import { btn } from '../../../library/ui/elements/button';
import { attr, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { modal } from '../../../library/ui/modal';
import { openDialogs } from '../../../library/ui/modal/stack';
import { popup } from '../../../library/ui/popup';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { eachRegistered } from '../../../pure/registry';
import { linesOf } from '../../../pure/rows/basket';
import { guarded, runInTurn } from '../../../pure/run-all';
import type { Id } from '../../../types/content';
import { countLimit } from './counter';

type OnCancel = (() => void) | Unset;

/** Draws the open basket again as it was asked for, but without the hooks: nobody has tapped. */
let redraw = (): void => {};

/** Shows the basket of the open offer, once plug-ins have let it through. One that is open already is drawn anew. */
export function display(onCancel?: OnCancel): void {
  runInTurn(
    eachRegistered('$KESTO_REGISTER_ON_BASKET_CLICK', (hook) => hook),
    (hook, next, retry) => hook(next, retry),
    () => {
      const { offer } = active;
      redraw = () => fillDialog(openBasket(), offer, onCancel);
      followers.add(follow);
      fillDialog(openBasket().length ? openBasket() : newDialog(onCancel), offer, onCancel);
    },
  );
}

const openBasket = (): JQuery => openDialogs().filter('[data-basket="1"]');

function follow(): void {
  if (openBasket().length) redraw();
}

function newDialog(onCancel: OnCancel): JQuery {
  const title = kesto_get_custom_text(global_settings.ecommerce_basket_title, 'your_basket');
  const main = div('basket-main-container', div('basket-container'));
  return modal.new(title, main, true, [], onCancel, { no_footer: true, width: 560 }).attr('data-basket', 1);
}

function fillDialog(dialog: JQuery, offerId: Id, onCancel: OnCancel): void {
  const main = dialog.find('.basket-main-container');
  const content = main.children('.basket-container').empty();
  main.children('.order-button').remove();

  const instances: Instance[] = [];
  const live = (element: JQuery, data = {}, methods = {}) => {
    const record = vue.new(element, { hasOneOrder: hasOneItem(offerId), ...data }, methods);
    if (record) instances.push(record.v);
    return record;
  };
  const [text, emptyText] = [basketText(), textOfEmpty(() => modal.close(dialog))];
  const [lines, area] = [div('item-container'), div('plugin-container')];
  content.append(text, emptyText, lines, area);
  const button = live(orderButton(main, offerId).appendTo(main), { disabled: false, disabledByPlugin: false });

  const settle = (): void => {
    const isEmpty = !hasOneItem(offerId);
    dialog.toggleClass('vrel-modal-fit', isEmpty);
    text.toggleClass('displayNone', isEmpty);
    emptyText.toggleClass('displayNone', !isEmpty);
    keepFocus(dialog);
  };
  const fillArea = (): void => {
    area.empty();
    if (!hasOneItem(offerId)) return;
    eachRegistered('$KESTO_EXTEND_BASKET_POPUP', (draw) => draw(area, () => vrel.basket.display(onCancel), button));
  };
  const update = (): void => {
    for (const instance of instances) {
      instance.hasOneOrder = hasOneItem(offerId);
      instance.$forceUpdate();
    }
    settle();
  };
  drawLines(lines, offerId, () => {
    fillArea();
    update();
  });
  fillArea();
  const getTotal = () => `${vrel.basket.calculate.getBasketTotal(offerId, false, false)} ${qk_currency}`;
  if (hasOneItem(offerId)) live(total(offerId).appendTo(content), {}, { getTotal });
  settle();
}

/** What had the focus may be gone, and the keyboard must not fall back to the page behind. */
function keepFocus(dialog: JQuery): void {
  // A focus that is just moving on is nowhere for a moment.
  setTimeout(() => document.activeElement === document.body && dialog[0].focus({ preventScroll: true }));
}

function basketText(): JQuery {
  return div('kesto-basket-text', kesto_get_custom_text(global_settings.ecommerce_basket_text));
}

function textOfEmpty(leave: () => void): JQuery {
  const text = kesto_get_custom_text(global_settings.ecommerce_no_basket_text, 'basket_empty');
  const toMenu = btn('kesto-btn-fat kesto-btn-100 button-green', label('to_the_menu'), leave);
  return div('kesto-basket-empty', [icon('fa fa-shopping-basket'), div('', text), toMenu]);
}

/** Plug-ins switch it off, or only grey it; an element of theirs with `data-error` says why nothing can be ordered. */
function orderButton(main: JQuery, offerId: Id): JQuery {
  const text = kesto_get_custom_text(global_settings.ecommerce_basket_btn_txt, 'finish_basket');
  const button = btn('kesto-btn-fat order-button in-reach', `${text} ${icon(icons.next)}`, () => {
    if (button.hasClass('disabled')) return;
    const error = main.find('[data-error]').attr('data-error');
    if (error === undefined) vrel.basket.order.start('', false, offerId);
    else popup.classic(label('sorry'), safeMarkup(getText(error, true)), true);
  });
  return attr(button, {
    'v-bind:class': "[disabledByPlugin ? 'button-grey' : 'button-green', { disabled, displayNone: !hasOneOrder }]",
    'v-bind:aria-disabled': 'disabled || disabledByPlugin',
  });
}

function drawLines(container: JQuery, offerID: Id, onChange: () => void): void {
  const held = own(basket, offerID) ?? {};
  const isOfferClosed = isClosed(offerID);
  for (const [basketEntry, [orderID, ...others]] of linesOf(held)) {
    const count = others.length + 1;
    // Plug-ins draw lines too.
    guarded(() =>
      vrel.play.basketItem(held[orderID].id_menu, container, {
        data: { offerID, orderID, basketEntry },
        count,
        isClosed: isOfferClosed,
        bind: { onChange },
        mounted() {
          // The buttons of articles know no limit.
          if (count > countLimit()) this.basketKeyUp();
        },
      }),
    );
  }
}

function total(offerId: Id): JQuery {
  const title = kesto_get_custom_text(global_settings.ecommerce_basket_total_txt, 'total');
  const amount = attr(div('kesto-basket-total-amount'), { 'v-text': 'getTotal()', 'aria-live': 'polite' });
  return attr(div('basket_total', [div('kesto-basket-total-title', title), amount]), {
    'data-id': offerId,
    'v-bind:class': '{ displayNone: !hasOneOrder }',
  });
}
