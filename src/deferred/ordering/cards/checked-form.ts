import { btn } from '../../../library/ui/elements/button';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { part } from '../../../library/ui/elements/part';
import { icons } from '../../../library/ui/icons/icons';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { toast } from '../../../library/ui/toast';
import type { Unset } from '../../../pure/nothing';
import { plainDigits } from '../../../pure/plain-digits';
import { canTypeAtOnce } from '../../forms/keyboard';
import { popover } from '../../ui/popover';

/** A field, the key of what is said against it, and whether its text is wrong. */
export type Check = [field: JQuery, message: string, isWrong: (text: string) => boolean];

interface Definition {
  parts: Content[];
  checks: Check[];
  buttonLabel: string | Unset;
  /** The mark of the payment provider. */
  symbol: string | Unset;
  submit(): void;
}

const MESSAGE_TIME = 3000;

export const fieldText = (field: JQuery): string => plainDigits(String(field.val()));

/** Adds a form whose button turns green when all checks pass. Whoever changes a field calls the function that it returns. */
export function addCheckedForm(
  container: JQuery,
  { parts, checks, buttonLabel, symbol, submit }: Definition,
): () => void {
  let failed: Check | undefined;
  let hideMessage = (): void => {};
  const check = (): void => {
    failed = checks.find(([field, , isWrong]) => isWrong(fieldText(field)));
    button.toggleClass('button-grey', !!failed).toggleClass('button-green', !failed);
  };
  const press = (): void => {
    hideMessage();
    const blank = !failed && checks.find(([field]) => !fieldText(field).trim());
    if (blank) {
      blank[0].trigger('focus');
      toast.new(label('validate_cc_data'), icons.close, 'error');
      return;
    }
    // Deleting checks nothing, and may have spoilt a field, or mended it.
    check();
    if (failed) {
      hideMessage = showMessage(failed);
      return;
    }
    dropSecondPress(); // it would store the card, or charge it, once more
    submit();
  };

  const words = `${buttonLabel || label('add')} ${icon(icons.next)}`;
  const button = btn('kesto-btn-fat kesto-btn-100', words, press, { 'data-designer': 'login_button' });
  const form = part('div', 'login_container', { class: 'kesto-payment' }, [
    parts,
    div('kesto-payment-submit', [
      button,
      div('kesto-payment-secure', [icon('ion-locked'), label('payment_secure')]),
      symbol && div('kesto-payment-icon', icon(symbol)),
    ]),
  ]);
  form.appendTo(container).on('keydown', 'input', ({ key }) => {
    if (key === 'Enter') press();
  });
  check();
  // A dialog that has just opened first takes the focus itself.
  queueMicrotask(() => {
    if (canTypeAtOnce() && document.activeElement?.contains(form[0]))
      form.find('input')[0].focus({ preventScroll: true });
  });
  return check;
}

function showMessage([field, message]: Check): () => void {
  field.trigger('focus')[0].scrollIntoView?.({ block: 'nearest' });
  popover.show(popover.tip(field, 'bottom', newElement('span', label(message), 'error-red', { role: 'alert' })));
  const hide = (): void => {
    clearTimeout(timer);
    popover.destroy(field);
  };
  const timer = setTimeout(hide, MESSAGE_TIME);
  return hide;
}
