import { asButton } from '../../../library/ui/elements/as-button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';

interface KeyboardOptions {
  button_class?: string;
  button_click_class?: string;
  hover_class?: string;
  button_style?: string;
  /** The field holds an amount: digits come in from the right, behind the point. */
  price?: boolean;
  /** Amounts are always negative. */
  onlyMinus?: boolean;
  /** Adds a minus key. */
  minus?: boolean;
  /** False leaves out the key that clears the field. */
  trash?: boolean;
  /** Leaves a gap where a minus key would stand. */
  emptyAfterNine?: boolean;
  onKeyUp?: (value: any) => void;
  /** The fewer digits, the larger they are. */
  auto_size?: boolean;
  animate?: boolean;
}

/** A minus that waits for its first digit. */
const BARE_MINUS = '-0.00';

/** Keys on the screen that write into a field: a table's number, an amount. */
export function numberKeyboard(field: JQuery, options?: KeyboardOptions | Unset): JQuery {
  const settings = { button_click_class: 'button-new-yellow', hover_class: 'onHoverScale', ...(options || {}) };
  const edit = isOn(settings.price) ? editPrice : editText;
  if (isOn(settings.price)) field.val('0.00');

  const key = (face: string, name: string, spoken: string): JQuery => {
    const classes = `kesto-number-keyboard-key ${settings.hover_class} ${settings.button_class ?? ''}`;
    const entrance = isOn(settings.animate) ? `animated ${random.animation()} ${random.delay()}` : '';
    const button = asButton(div(`col-md-4 col-xs-4 ${classes} ${entrance}`, face));
    button.attr({
      style: settings.button_style ?? null,
      'x-apple-data-detectors': 'false',
      'aria-label': spoken,
    });
    return button.on('click', () => {
      flash(button, settings);
      edit(field, name, isOn(settings.onlyMinus));
      settings.onKeyUp?.(field.val());
      if (isOn(settings.auto_size)) fitSize(field);
    });
  };
  const typing = (character: string, face = character, spoken = character): JQuery =>
    key(face, character, spoken).attr('data-key', character);

  return div('block w-100 fleft kesto-number-keyboard', [
    ...Array.from('123456789', (digit) => typing(digit)),
    settings.trash !== false && key(icon(globalThis.icon.trash), 'clear', label('delete')),
    isOn(settings.minus) && typing('-', icon('ion-minus'), '−'),
    isOn(settings.emptyAfterNine) && !isOn(settings.minus) && div('col-md-4 col-xs-4 vHidden'),
    typing('0'),
    key(icon('ion-backspace-outline'), 'back', label('undo')),
  ]);
}

type Settings = Pick<KeyboardOptions, 'button_class' | 'button_click_class'>;

function flash(button: JQuery, { button_class = '', button_click_class = '' }: Settings): void {
  button.removeClass(button_class).addClass(button_click_class);
  setTimeout(() => button.removeClass(button_click_class).addClass(button_class), 150);
}

function editText(field: JQuery, key: string): void {
  const text = String(field.val());
  field.val(key === 'clear' ? '' : key === 'back' ? text.slice(0, -1) : text + key);
}

function editPrice(field: JQuery, key: string, onlyMinus: boolean): void {
  if (key === 'clear') {
    field.removeAttr('data-price-value').val('0.00');
    return;
  }
  const cents = nextCents(field.attr('data-price-value') ?? '0', key, onlyMinus);
  field.attr('data-price-value', cents).val(cents === BARE_MINUS ? cents : format.price(Number(cents) / 100));
}

/** Cents are kept as the digits that were typed. */
function nextCents(cents: string, key: string, onlyMinus: boolean): string {
  if (key === 'back') {
    const rest = cents === BARE_MINUS ? '' : cents.slice(0, -1);
    return rest === '-' ? BARE_MINUS : rest;
  }
  if (key === '-' && Number(cents) === 0) return BARE_MINUS;
  const typed = key === '-' ? String(-Number(cents)) : cents === BARE_MINUS ? `-${key}` : cents + key;
  return onlyMinus && Number(typed) > 0 ? String(-Number(typed)) : typed;
}

function fitSize(field: JQuery): void {
  const { length } = String(field.val());
  if (!length) return;
  if (!field.attr('data-height-set')) field.height(field.height() ?? 0).attr('data-height-set', 1);
  const step = Math.floor(((field.parent().width() ?? 0) * 4) / 250);
  field.css('font-size', `${(step * 90) / length}px`);
}
