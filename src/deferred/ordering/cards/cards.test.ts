import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { runningApp, signIn } from '../../../../journeys/support/unit/running-app';

const { payment } = vrel;
const CARD = { cc_no: '41111111111', cc_h: 'Mia', cc_m: '1', cc_y: '20', cc_cvv: '123' };
const submitted = vi.fn();

const field = (name: string) => $(`[name=${name}]`);
const edit = (name: string, text: string, inputType = 'insertText') =>
  field(name).val(text)[0].dispatchEvent(new InputEvent('input', { inputType }));
const fill = (card: object) => Object.entries(card).map(([name, text]) => edit(name, text));
const submit = () => $('[data-designer=login_button]').trigger('click');

beforeEach(() => {
  runningApp();
  signIn('mira');
  submitted.mockReset();
  qk_currency = 'CHF';
});

test.each([
  ['Visa Electron', '4026 417500 4917'],
  ['Visa', '41 4175'],
  ['Mastercard', '5100000000000000 2221000000000000 2720000000000000'],
  ['AMEX', '34 37'],
  ['Discover', '6011 622126 622925 645 65'],
  ['Diners', '36'],
  ['Diners - Carte Blanche', '305'],
  ['JCB', '3528 3589'],
  ['', '510000000000000 2220000000000000 2721000000000000 622125 622926 306 3527 3590'],
])('the brand "%s"', (brand, numbers) => {
  expect(new Set(numbers.split(' ').map(payment.getCreditCardType))).toEqual(new Set([brand]));
});

test('saved cards show their brand, and hand back their id', () => {
  const cards = [{ ID: 41, pmethod_brand: 'Diners - Carte Blanche' }, { ID: 42 }];
  payment.displayCreditCards(cards, $('body'), submitted, '', false);
  expect($('img').attr('src')).toMatch(/\/app\/media\/image\/diners_-_carte_blanche.png$/);
  $('.kesto-btn').trigger('click');
  expect(submitted.mock.calls).toEqual([[41], [42]]);
});

test.each([
  [{ cc_no: '4111111111' }, 'Invalid credit card number'],
  [{ cc_h: 'Mi' }, 'Invalid credit card holder name'],
  [{ cc_m: '00' }, 'Invalid expiration date'],
  [{ cc_m: '13' }, 'Invalid expiration date'],
  [{ cc_y: '19' }, 'Invalid expiration date'],
  [{ cc_cvv: '12' }, 'Invalid security code'],
])('a card with %j is refused', (wrong, message) => {
  payment.creditCardForm($('body'), submitted);
  fill({ ...CARD, ...wrong });
  expect(submit().hasClass('button-grey')).toBe(true);
  expect([$('.error-red').text(), submitted.mock.calls]).toEqual([message, []]);
  expect(field(Object.keys(wrong)[0]).is(':focus')).toBe(true);
});

test.each([
  [true, { save_cc: 1 }],
  [false, {}],
])('Mira enters a card; saving is offered: %s', (allowSave, saving) => {
  payment.creditCardForm($('body'), submitted, '', '', '', allowSave);
  fill(CARD);
  $('.m-bottom-20').trigger('click');
  expect(submit().hasClass('button-green')).toBe(true);
  expect(submitted.mock.calls).toEqual([[{ ...CARD, ...saving }]]);
});

test('a double click hands the card over once', () => {
  payment.creditCardForm($('body'), submitted);
  fill(CARD);
  const button = $('[data-designer=login_button]')[0];
  for (const detail of [1, 2]) button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
  expect(submitted).toHaveBeenCalledOnce();
});

test('an Arabic keyboard types a card too', () => {
  payment.creditCardForm($('body'), submitted);
  fill({ ...CARD, cc_no: '٤١١١١١١١١١١', cc_m: '١', cc_y: '٢٠', cc_cvv: '۱۲۳' });
  submit();
  expect(submitted.mock.calls).toEqual([[CARD]]);
});

test('a guest without an account is led to the registration, and may save the card afterwards', async () => {
  signIn('guest', 'temporaryuser.x@example.com');
  payment.creditCardForm($('body'), submitted, '', '', '', true);
  fill(CARD);
  $('.m-bottom-20').trigger('click');
  submit();
  const { auth } = vrel.firebase;
  vi.spyOn(auth, 'isLoggedIn').mockImplementationOnce((known) => known && known());
  $('.kesto-payment u').trigger('click');
  expect($('.vrelModal [name=fullname]').length).toBe(1);

  signIn('mira');
  auth.callbacks.loggedIn.saveCard();
  $('.kesto-payment [role=checkbox], .kesto-payment .button-green').trigger('click');
  expect(submitted.mock.calls).toEqual([[CARD], [{ ...CARD, save_cc: 1 }]]);
});

test("cards and credit are the customer's, also while a room's session is stored", async () => {
  const calls = fakeServers(() => [200, { token: 'of the server' }]);
  vrel.storage.set('x-kesto-token1', 'of the room');
  onTestFinished(() => vrel.storage.delete('x-kesto-token1'));
  payment.getCreditCards('');
  payment.credit.getOpenCredit(20, '', submitted);
  const asked = () => calls.filter(({ url }) => url.includes('payments/')).map(({ headers }) => headers);
  await expect.poll(asked).toMatchObject([{ 'x-qk-uid': 'mira' }, { 'x-qk-uid': 'mira' }]);
  for (const headers of asked()) expect(headers).not.toHaveProperty('x-kesto-token1');
});

test('what is deleted stays deleted, and a card that it spoils is not handed over', () => {
  payment.creditCardForm($('body'), submitted);
  fill(CARD);
  edit('cc_no', '4111x');
  expect([field('cc_no').val(), $('[data-cc]').attr('data-cc')]).toEqual(['4111 ', 'Visa']);
  edit('cc_no', '4111', 'deleteContentBackward');
  field('cc_no').trigger($.Event('keyup', { keyCode: 229 }));
  expect(field('cc_no').val()).toBe('4111');

  fill(CARD);
  edit('cc_m', '', 'deleteContentBackward');
  submit();
  expect($('.kesto-toasts').text()).toContain('Invalid credit card, please recheck your data.');
  fill(CARD);
  edit('cc_no', '4111', 'deleteContentBackward');
  submit();
  expect(submitted).not.toHaveBeenCalled();
});

test('the code of a saved card has three digits at least', () => {
  payment.cvvForm($('body'), submitted);
  for (const code of ['12', '123']) {
    edit('cc_cvv', code);
    submit();
  }
  expect(submitted.mock.calls).toEqual([['123']]);
});

test.each<[credit: unknown, auto: boolean, tile: number | null, answer: string]>([
  [0, false, null, 'none'],
  [undefined, false, null, 'none'],
  ['much', false, null, 'none'],
  ['20.00', false, null, 'use 0.00'],
  [30, true, null, 'use -10.00'],
  ['5.00', false, 0, 'use 15.00'],
  ['5.00', false, 1, 'keep'],
])('20.00 to pay with a credit of %s (at once: %s, tile %s): %s', async (result, auto, tile, answer) => {
  fakeServers(() => [200, { result, token: 'of the server' }]);
  const answers: string[] = [];
  const say = (word: string) => (rest?: string) => void answers.push([word, rest].join(' ').trim());
  payment.credit.getOpenCredit('20.00', say('none'), say('use'), say('keep'), auto);
  if (tile !== null) {
    await expect.poll(() => $('.kesto-ele-square h2').first().text()).toBe('5.00 CHF');
    $('.kesto-ele-square').eq(tile).trigger('click');
  }
  await expect.poll(() => answers).toEqual([answer]);
  expect([loader.isShown(), $('.vrelModal').length]).toEqual([false, 0]);
});

test('the tabulator behind a full field skips none, and works again at once', () => {
  payment.creditCardForm($('body'), submitted);
  const staysAtTab = (shiftKey = false): boolean => {
    const press = new KeyboardEvent('keydown', { key: 'Tab', shiftKey, bubbles: true, cancelable: true });
    return document.activeElement?.dispatchEvent(press) === false;
  };
  edit('cc_no', '4111111111111111');
  expect(document.activeElement).toBe(field('cc_h')[0]);
  expect([staysAtTab(), staysAtTab()]).toEqual([true, false]);
  edit('cc_m', '12');
  expect([staysAtTab(true), staysAtTab()]).toEqual([false, false]);
});

test.each([
  [true, 'cc_no'],
  [false, undefined],
])(
  'in a dialog that opens with the form, where there is a mouse: %s, the cursor stands in %s',
  async (matches, name) => {
    vi.stubGlobal('matchMedia', () => ({ matches }));
    const container = $('<div>');
    vrel.modal.new('Card', container);
    payment.creditCardForm(container, submitted);
    await Promise.resolve();
    expect(document.activeElement?.getAttribute('name') ?? undefined).toBe(name);
    vi.unstubAllGlobals();
  },
);
