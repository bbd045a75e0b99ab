import { asButton } from '../../../library/ui/elements/as-button';
import { input } from '../../../library/ui/elements/controls/input';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { plainDigits } from '../../../pure/plain-digits';
import { openAccount } from '../../accounts/modal';
import type { LoginHook } from '../../accounts/sign-in/login-hook';
import { brandPicture, getCreditCardType } from './brand';
import { addCheckedForm, type Check, fieldText } from './checked-form';

/** What the customer typed. It goes to a payment plug-in, and nowhere else. */
export interface CreditCardData {
  cc_h: string;
  cc_no: string;
  cc_m: string;
  cc_y: string;
  cc_cvv: string;
  save_cc?: 1;
}

/** Sixteen digits, with the blanks between their groups. */
const USUAL_LENGTH = 19;

/** Adds the form for a new card. Its checks only catch slips: the provider judges the card. */
export function creditCardForm(
  container: JQuery,
  onSubmit: (card: CreditCardData) => void,
  buttonLabel?: string | Unset,
  _unused?: unknown,
  symbol?: string | Unset,
  allowSave?: unknown,
): void {
  const field = (name: string, autocomplete: string, placeholder: string, more: object): JQuery =>
    input(name, 'text', '', { id: `${name}-${random.string()}`, autocomplete, placeholder, ...more });
  const datePart = (name: string, autocomplete: string, hint: string): JQuery =>
    field(name, autocomplete, hint, {
      inputmode: 'numeric',
      maxlength: 2,
      'aria-label': `${label('cc_date')} ${hint}`,
    });
  const number = field('cc_no', 'cc-number', label('cc_no_placeholder'), { inputmode: 'numeric' });
  const holder = field('cc_h', 'cc-name', label('cc_h_placeholder'), { spellcheck: 'false' });
  const month = datePart('cc_m', 'cc-exp-month', 'MM');
  const year = datePart('cc_y', 'cc-exp-year', 'YY');
  const code = codeField();
  const picture = div('kesto-payment-cc-image');
  const save = saveBox(isOn(allowSave));

  const check = addCheckedForm(container, {
    parts: [
      labelled('kesto-payment-no', `${label('cc_no')} *`, number, picture),
      labelled('kesto-payment-holder', `${label('cc_h')} *`, holder),
      labelled('kesto-payment-expiry', label('cc_date'), month, year),
      labelled('kesto-payment-cvv', label('cc_cvv'), code),
      save,
    ],
    checks: [
      [number, 'payment_invalid_cc_no', (text) => text.length < 13],
      [holder, 'payment_invalid_cc_h', (text) => text.length < 3],
      [month, 'payment_invalid_cc_m', (text) => Number(text) <= 0 || Number(text) > 12],
      [year, 'payment_invalid_cc_m', (text) => Number(text) <= 19],
      codeCheck(code),
    ],
    buttonLabel,
    symbol,
    submit() {
      const [cc_h, cc_m, cc_y, cc_cvv] = [holder, month, year, code].map(fieldText);
      const cc_no = fieldText(number).replace(/\s/g, '');
      onSubmit({ cc_h, cc_no, cc_m, cc_y, cc_cvv, ...(save.hasClass('active') && { save_cc: 1 }) });
    },
  });

  const onTyping = (typedIn: JQuery, fullLength: number, next: JQuery, tidy?: () => void): void => {
    typedIn.on('input', ({ originalEvent }) => {
      // Not by the key: the keyboards of Android give all their keys the same code.
      if ((originalEvent as InputEvent | undefined)?.inputType?.startsWith('delete')) return;
      tidy?.();
      if (fieldText(typedIn).length >= fullLength) moveOnTo(next);
      check();
    });
  };
  onTyping(number, USUAL_LENGTH, holder, () => showBrand(picture, getCreditCardType(regroup(number))));
  onTyping(month, 2, year);
  onTyping(year, 2, code);
  holder.add(code).on('input keyup change', check);
}

/** People who press the tabulator behind a full field would skip the one that has just got the focus. */
function moveOnTo(field: JQuery): void {
  field.trigger('focus').on('keydown.moved blur.moved', (event) => {
    field.off('.moved');
    if (event.key === 'Tab' && !event.shiftKey) event.preventDefault();
  });
}

/** Adds the form that asks for the security code of a saved card. */
export function cvvForm(
  container: JQuery,
  onSubmit: (code: string) => void,
  buttonLabel?: string | Unset,
  symbol?: string | Unset,
): void {
  const code = codeField();
  const parts = [labelled('kesto-payment-cvv-form', label('cc_cvv'), code)];
  code.before(div('kesto-payment-helper-text', label('cc_cvv_text')));
  const submit = (): void => onSubmit(fieldText(code));
  const check = addCheckedForm(container, { parts, checks: [codeCheck(code)], buttonLabel, symbol, submit });
  code.on('input keyup change', check);
}

function codeField(): JQuery {
  const id = `cc_cvv-${random.string()}`;
  return input('cc_cvv', 'password', '', { id, autocomplete: 'cc-csc', inputmode: 'numeric', maxlength: 6 });
}

const codeCheck = (code: JQuery): Check => [code, 'payment_invalid_cc_cvv', (text) => text.length < 3];

const labelled = (classes: string, title: string, field: JQuery, more?: Content): JQuery =>
  div(classes, [newElement('label', title, '', { for: field.attr('id') }), field, more]);

function saveBox(isOffered: boolean): JQuery {
  const box = div('kesto-block text-left m-top-20 m-bottom-20');
  if (!isOffered) return box;
  return vrel.firebase.auth.isRealUser() ? offerSaving(box) : invite(box);
}

/** Only an account keeps cards. The form waits behind the registration with what was typed. */
function invite(box: JQuery): JQuery {
  const hook: LoginHook = ['saveCard', () => offerSaving(box.empty())];
  const startPage = isOn(global_settings.appflow_disable_register) ? '' : 'register';
  const invitation = asButton(div('kesto-payment-invitation', label('signUp_to_save')));
  return box.append(invitation.on('click', () => openAccount({ hook, startPage, noReopenAfterLogin: true })));
}

function offerSaving(box: JQuery): JQuery {
  const mark = div('kesto-payment-save-mark');
  const tick = (isTicked: boolean): void => {
    box.toggleClass('active', isTicked).attr('aria-checked', String(isTicked));
    mark.html(icon(isTicked ? icons.checkbox_checked : icons.checkbox));
  };
  tick(false);
  asButton(box)
    .attr('role', 'checkbox')
    .append(mark, div('', label('save_cc')));
  return box.on('click', () => tick(!box.hasClass('active')));
}

/** Leaves only the digits, in groups of four, and returns them. The caret stays behind the digit that was typed. */
function regroup(number: JQuery): string {
  const grouped = (text: string): string => plainDigits(text).replace(/\D/g, '').replace(/\d{4}/g, '$& ');
  const field = number[0] as HTMLInputElement;
  const caret = grouped(field.value.slice(0, field.selectionStart ?? undefined)).length;
  field.value = grouped(field.value);
  if (field === document.activeElement) field.setSelectionRange(caret, caret);
  return field.value.replace(/ /g, '');
}

function showBrand(picture: JQuery, brand: string): void {
  if (picture.attr('data-cc') === brand) return;
  picture.attr('data-cc', brand).empty();
  if (brand) picture.append(brandPicture(brand));
}
