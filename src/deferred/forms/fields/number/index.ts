import { getText } from '../../../../library/core/get-text';
import { isOn } from '../../../../pure/flag';
import { languageTag } from '../../../../pure/language-code';
import type { Unset } from '../../../../pure/nothing';
import { plainDigits } from '../../../../pure/plain-digits';
import type { Form } from '../../form';
import { isPassing, line, type OnKey } from '../text/line';

/** A line that keeps only the signs of a number. Its value stays a text: phone numbers begin with a zero. */
export function render(form: Form, onKey?: OnKey | Unset): JQuery {
  const { placeholder, maxlength, phoneNumber } = form.current;
  const isPhone = isOn(phoneNumber);
  const tidy: OnKey = (_typed, field, event) => {
    if (isPassing(event)) return;
    keepSigns(field, isPhone);
    const bound = brokenBound(form, field, 'typing');
    if (bound) field.val(bound);
  };
  const { frame, field } = line(form, {
    value: form.helpers.getVal(),
    attributes: {
      placeholder: getText(placeholder, true),
      maxlength: maxlength || '',
      // No keypad for other numbers: on some phones it has no minus, and only the device's own decimal sign.
      inputmode: isPhone && 'tel',
    },
    onKey: [tidy, onKey],
    heard: (typed) => (isPhone ? typed : withDecimalPoint(plainDigits(typed))), // hooks calculate with it
  });
  return frame.on('focusout', () => {
    const number = finished(form, field);
    if (number !== field.val()) field.val(number).trigger('change');
  });
}

export function collect(form: Form): string {
  const field = form.form_collect.current.find('input');
  const number = finished(form, field);
  // Others only look, as dependencies do after each key, while the number is still being typed.
  if (form.saving) field.val(number);
  return number;
}

export { set } from '../text/line';

export const defaults = { inputWidth: '100%' };

export const example = '12.50';

/** The caret stays where it was among the signs that are left. */
function keepSigns(field: JQuery, isPhone: boolean): void {
  const input = field[0] as HTMLInputElement;
  const clean = (text: string): string => plainDigits(text).replace(isPhone ? /[^\d.+-]/g : /[^\d.,-]/g, '');
  const cleaned = clean(input.value);
  if (cleaned === input.value) return;
  const caret = clean(input.value.slice(0, input.selectionStart ?? undefined)).length;
  input.value = cleaned;
  if (input === document.activeElement) input.setSelectionRange(caret, caret);
}

/**
 * What somebody has typed, as the number that it stands for. While they type, nobody can tell what a comma means. A stored
 * number stays, whatever its bounds are by now.
 */
const finished = (form: Form, field: JQuery): string =>
  (form.isEdit && isAsDrawn(field) ? undefined : brokenBound(form, field, 'done')) ?? numberIn(field);

function isAsDrawn(field: JQuery): boolean {
  const { value, defaultValue } = field[0] as HTMLInputElement;
  return value === defaultValue;
}

/** A stored number stays as it is written, and so does that of a phone. */
function numberIn(field: JQuery): string {
  const text = String(field.val());
  return isAsDrawn(field) || field.is('[inputmode="tel"]') ? text : withDecimalPoint(text);
}

/**
 * People write "1.250,50", "1,250.50", "1.250.000" and "12,5". Of a lone comma that may stand for thousands, as in "1,250"
 * but not in "0,125" or "1250,505", the language tells the meaning. An amount like "1.250.-" has no cents.
 */
function withDecimalPoint(typed: string): string {
  if (/^-?\d+([.,]\d{3})*[.,]-+$/.test(typed)) return typed.replace(/[.,]-*/g, '');
  const text = typed.replace(/,$/, '');
  const [comma, point] = [text.lastIndexOf(','), text.lastIndexOf('.')];
  if (comma < 0) return /^-?[1-9]\d{0,2}(\.\d{3}){2,}$/.test(text) ? text.replace(/\./g, '') : text;
  const isAlone = text.indexOf(',') === comma;
  const mayBeThousands = /^-?[1-9]\d{0,2},\d{3}$/.test(text);
  const isDecimal = point >= 0 ? comma > point : isAlone && (!mayBeThousands || hasDecimalComma());
  return isDecimal ? text.replace(/\./g, '').replace(/,/g, '.') : text.replace(/,/g, '');
}

const hasDecimalComma = (): boolean => (0.5).toLocaleString(languageTag(languages.activeLang)).includes(',');

/** The bound that takes the place of a number beyond it. One that the next digit may meet waits: 2 can become 25. */
function brokenBound(form: Form, field: JQuery, moment: 'typing' | 'done'): string | undefined {
  if (field.is('[readonly], :disabled')) return undefined;
  const number = Number.parseFloat(numberIn(field));
  const [least, most] = ['minValue', 'maxValue'].map((key) => Number.parseFloat(form.helpers.getOption(field, key)));
  if (number < least && moment === 'done') return String(least);
  if (number > most && moment === (number < 0 ? 'done' : 'typing')) return String(most);
  return undefined;
}
