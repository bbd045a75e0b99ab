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
import { keepPlace } from '../../ui/keep-place';
import { countLimit } from './counter';

type OnCancel = (() => void) | Unset;

/** The basket that was drawn last. */
let view: BasketView | undefined;

/** Shows the basket of the open offer, once plug-ins have let it through. One that is open already is drawn anew. */
export function display(onCancel?: OnCancel): void {
  runInTurn(
    eachRegistered('$KESTO_REGISTER_ON_BASKET_CLICK', (hook) => hook),
    (hook, next, retry) => hook(next, retry),
    () => {
      followers.add(follow);
      new BasketView(openBasket().length ? openBasket() : newDialog(onCancel), active.offer, onCancel).draw();
    },
  );
}

const openBasket = (): JQuery => openDialogs().filter('[data-basket="1"]');

/** The hooks stay out of this: nobody has tapped. */
function follow(): void {
  if (openBasket().length) view?.follow();
}

/** A task may have added a fee. What a guest has written stays. */
export function followTotal(): void {
  if (openBasket().length) view?.update();
}

function newDialog(onCancel: OnCancel): JQuery {
  const title = kesto_get_custom_text(global_settings.ecommerce_basket_title, 'your_basket');
  const main = div('basket-main-container', div('basket-container'));
  return modal.new(title, main, true, [], onCancel, { no_footer: true, width: 560 }).attr('data-basket', 1);
}

/** Fields of plug-ins for words of the guest. */
const WRITTEN = 'textarea, input:not([type="radio"], [type="checkbox"])';

/** One drawing of the dialog's content. */
class BasketView {
  private readonly text = basketText();
  private readonly emptyText = textOfEmpty(() => modal.close(this.dialog));
  private readonly lines = div('item-container');
  /** Where plug-ins draw. */
  private readonly area = div('plugin-container');
  /** Whether somebody has been writing there, or has changed a field, since it was drawn. */
  private isWritten = false;
  private readonly instances: Instance[] = [];
  private button: unknown;
  /** How many entries each line had when it was drawn, or last changed. */
  private counts = new Map<string, number>();

  constructor(
    private readonly dialog: JQuery,
    private readonly offerId: Id,
    private readonly onCancel: OnCancel,
  ) {
    this.area[0].addEventListener('focusin', ({ target }) => {
      this.isWritten ||= $(target as Element).is(WRITTEN);
    });
    // What was ticked or chosen may stand nowhere else, either.
    for (const type of ['input', 'change']) this.area[0].addEventListener(type, () => (this.isWritten = true));
  }

  draw(): void {
    view = this;
    const { dialog, offerId } = this;
    const goOn = keepTyping(dialog);
    const main = dialog.find('.basket-main-container');
    const content = main.children('.basket-container').empty();
    main.children('.order-button').remove();
    content.append(this.text, this.emptyText, this.lines, this.area);
    this.button = this.live(orderButton(main, offerId).appendTo(main), { disabled: false, disabledByPlugin: false });

    this.fillLines();
    goOn(); // a plug-in may have all of it drawn anew once more
    this.fillArea();
    goOn(); // in what plug-ins have drawn
    view.isWritten = false; // that of the last drawing: a plug-in may have asked for one
    if (!this.area[0].isConnected) return; // a plug-in has had all of it drawn anew
    const getTotal = () => `${vrel.basket.calculate.getBasketTotal(offerId, false, false)} ${qk_currency}`;
    if (hasOneItem(offerId)) this.live(total(offerId).appendTo(content), {}, { getTotal });
    this.update();
  }

  /** The basket, or the content, has changed elsewhere. */
  follow(): void {
    // Who has written a code or a note for a plug-in would lose it. Some plug-ins read it only when the order goes out.
    if (this.isWritten && hasOneItem(this.offerId)) {
      const goOn = keepTyping(this.dialog);
      this.fillLines();
      goOn();
      this.update();
    } else this.drawAnew();
  }

  private lineChanged(orderId: string): void {
    const counts = countsOf(this.offerId);
    // A plug-in may have put what was added into another line: the guest must see it there, and can take it out.
    if ([...counts].some(([id, count]) => id !== orderId && count !== this.counts.get(id))) {
      this.drawAnew();
      return;
    }
    this.counts = counts;
    this.fillArea();
    this.update();
  }

  private drawAnew(): void {
    new BasketView(this.dialog, this.offerId, this.onCancel).draw();
  }

  private live(element: JQuery, data = {}, methods = {}): unknown {
    const record = vue.new(element, { hasOneOrder: hasOneItem(this.offerId), ...data }, methods);
    if (record) this.instances.push(record.v);
    return record;
  }

  private fillLines(): void {
    drawLines(this.lines.empty(), this.offerId, (changed) => this.lineChanged(changed));
    this.counts = countsOf(this.offerId);
  }

  private fillArea(): void {
    const { area, button, onCancel } = this;
    area.empty();
    this.isWritten = false;
    if (!hasOneItem(this.offerId)) return;
    eachRegistered('$KESTO_EXTEND_BASKET_POPUP', (extend) => extend(area, () => vrel.basket.display(onCancel), button));
  }

  /** Brings all that depends on whether something is left, and the total, in line with the basket. */
  update(): void {
    const isEmpty = !hasOneItem(this.offerId);
    for (const instance of this.instances) {
      instance.hasOneOrder = !isEmpty;
      instance.$forceUpdate();
    }
    this.dialog.toggleClass('vrel-modal-fit', isEmpty);
    this.text.toggleClass('displayNone', isEmpty);
    this.emptyText.toggleClass('displayNone', !isEmpty);
    keepFocus(this.dialog);
  }
}

/** Called before lines are drawn anew. It returns what lets the guest go on typing a count, or with the keyboard. */
function keepTyping(dialog: JQuery): () => void {
  const returnFocus = keepPlace(dialog, nameOf);
  const fieldInUse = (): JQuery => dialog.find('.item-container input:focus');
  const typed = fieldInUse().val();
  const isReplaced = typed === '' || typed === String(getSelection());
  return () => {
    returnFocus();
    // The caret stands before the count until that is written anew: who goes on typing 12 would order 21.
    const field = fieldInUse();
    const count = String(field.val());
    field.val('').val(count);
    if (isReplaced) field.trigger('select'); // whoever has emptied it, or marked all of it, types a new count
  };
}

/**
 * Lines, and controls of plug-ins, may have come or gone. The keyboard must stay with its dish or choice, and never get to
 * "Order" by itself: a control is known as people know it, by its line, its kind and its words.
 */
function nameOf(control: Element): string {
  const line = control.closest('[data-order]');
  const around = line ?? control.closest('.vrelModal') ?? document.body;
  const alike = $(around)
    .find(control.tagName)
    .filter((_, other) => wordsOf(other) === wordsOf(control));
  return [line?.getAttribute('data-order'), control.tagName, wordsOf(control), alike.index(control)].join();
}

const wordsOf = (control: Element): string =>
  [(control as HTMLInputElement).type, control.getAttribute('aria-label') ?? control.textContent].join();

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

function drawLines(container: JQuery, offerID: Id, onChange: (orderId: string) => void): void {
  const held = own(basket, offerID) ?? {};
  const isOfferClosed = isClosed(offerID);
  for (const [basketEntry, [orderID, ...others]] of linesOf(held)) {
    const count = others.length + 1;
    // Plug-ins draw lines too.
    guarded(() =>
      vrel.play
        .basketItem(held[orderID].id_menu, container, {
          data: { offerID, orderID, basketEntry },
          count,
          isClosed: isOfferClosed,
          bind: { onChange: () => onChange(orderID) },
          mounted() {
            // The buttons of articles know no limit.
            if (count > countLimit()) this.basketKeyUp();
          },
        })
        ?.attr('data-order', orderID),
    );
  }
}

/** The number of entries of each line, by the first of them. */
const countsOf = (offerId: Id): Map<string, number> =>
  new Map([...linesOf(own(basket, offerId)).values()].map((ids) => [ids[0], ids.length]));

function total(offerId: Id): JQuery {
  const title = kesto_get_custom_text(global_settings.ecommerce_basket_total_txt, 'total');
  const amount = attr(div('kesto-basket-total-amount'), { 'v-text': 'getTotal()', 'aria-live': 'polite' });
  return attr(div('basket_total', [div('kesto-basket-total-title', title), amount]), {
    'data-id': offerId,
    'v-bind:class': '{ displayNone: !hasOneOrder }',
  });
}
