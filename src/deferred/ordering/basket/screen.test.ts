import { afterEach, beforeEach, expect, test, vi } from 'vitest';

declare let localCache: Record<string, any>;
declare let basket: Record<string, any>;

const start = vi.fn();
const entry = (id: number, more = {}) => ({ ...vrel.basket.createObject(id), ...more });
const texts = (selector: string) => Array.from($(selector).not('.displayNone, .displayNone *'), (e) => e.textContent);
const counts = () => Array.from($<HTMLInputElement>('.kesto-basket-counter input'), ({ value }) => value);
const stored = () => Object.keys(JSON.parse(vrel.storage.get('basket'))[7] ?? {});
const tap = async (selector: string) => $(selector)[0].click();
const type = async (value: string, event = 'keyup') => $('input').val(value)[0].dispatchEvent(new Event(event));

function open(entries: object, onCancel?: () => void): void {
  basket = { 7: entries };
  vrel.basket.save();
  vrel.basket.display(onCancel);
}

beforeEach(() => {
  localCache.offers = {
    7: { publicOpts: { out: [{ table: 1 }] } },
    8: { publicOpts: { out: [{ contact: 1 }] } },
    9: { publicOpts: { out: [] } },
    10: { publicOpts: { out: [{ table: 1 }] }, disabled: 1 },
  };
  localCache.articles = {
    11: { id_menu_cart: 7, menu_name: 1, menu_price: '4.50' },
    12: { id_menu_cart: 7, menu_name: 2, menu_price: '10' },
  };
  Object.assign(locales, { 1: { en: 'Soup' }, 2: { en: 'Burger' }, 3: { en: 'Cake' } });
  Object.assign(window, { qk_currency: 'CHF', $KESTO_EXTEND_BASKET_POPUP: {}, $KESTO_REGISTER_ON_BASKET_CLICK: {} });
  Object.assign(vrel.basket, { order: { start } });
  global_settings.ecommerce_max_articles = '';
  vrel.active.offer = 7;
});
afterEach(() => {
  vrel.modal.closeAll();
  vrel.toast.closeAll();
  start.mockClear();
});

test('equal entries make one line, whose counter adds and removes them down to the empty basket', async () => {
  open({ a: entry(11), b: entry(11, { order_type: 'x' }), c: entry(11, { _cd: 1 }), meta: { tip: 1 } });
  expect([counts(), texts('.basket_total')]).toEqual([['2', '1'], ['Total amount13.50 CHF']]);
  await tap('.plus');
  expect([counts(), stored().length, texts('.kesto-basket-total-amount')]).toEqual([['3', '1'], 5, ['18.00 CHF']]);
  await tap('.minus');
  await tap('.minus');
  expect([counts(), stored(), texts('.kesto-basket-empty')]).toEqual([['1', '1'], ['a', 'b', 'meta'], []]);
  await tap('.minus');
  await tap('.minus');
  expect([counts(), basket, texts('.basket_total, .order-button')]).toEqual([[], {}, []]);
  expect(texts('.kesto-basket-empty')).toEqual(['Your basket is empty. Add some articles.To the menu']);
});

test('a double click on the last minus of a dish leaves the next dish alone', () => {
  open({ a: entry(11), b: entry(12) });
  for (const detail of [1, 2]) $('.minus')[0].dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
  expect(stored()).toEqual(['b']);
});

test.each([
  ['5', 'keyup', '5', 5],
  ['4', 'input', '4', 4],
  ['25', 'keyup', '20', 20],
  ['0', 'keyup', '1', 1],
  ['3.7', 'keyup', '3', 3],
  ['', 'keyup', '', 2],
  ['', 'blur', '1', 1],
])('typing "%s" and %s shows "%s" for %i entries', async (typed, event, shown, entries) => {
  open({ a: entry(11), b: entry(11) });
  await type(typed, event);
  expect([counts(), stored().length]).toEqual([[shown], entries]);
  expect(texts('.basket-limit')).toEqual(typed === '25' ? ['At most 20 of each per order.'] : []);
});

test('the limit holds for what was chosen before, and for plus', async () => {
  global_settings.ecommerce_max_articles = '2';
  open({ a: entry(11), b: entry(11), c: entry(11) });
  expect(texts('.basket-limit')).toEqual(['At most 2 of each per order.']);
  await tap('.plus');
  expect([counts(), stored(), texts('.kesto-basket-total-amount')]).toEqual([['2'], ['a', 'c'], ['9.00 CHF']]);
  expect(texts('.basket-limit')).toHaveLength(1);
});

test('the line of an article that has moved to another offer only shrinks, and fills no basket there', async () => {
  localCache.articles[11].id_menu_cart = 8;
  open({ a: entry(11), b: entry(11) });
  await tap('.plus');
  await type('5');
  expect([counts(), Object.keys(basket)]).toEqual([['2'], ['7']]);
  await tap('.minus');
  expect([counts(), stored()]).toEqual([['1'], ['a']]);
});

test.each([
  ['is sold out', 11, 'Soup: Article is not available anymore'],
  ['is in an offer that is switched off', 15, 'Cake: Article is not available anymore'],
  ['has moved to an offer with other rules', 13, /^Cake: This is now in another part of the menu/],
  ["can't be ordered now, as after closing time", 14, /^Cake: This can’t be ordered at the moment/],
  ['has left the content', 99, 'Article not found'],
])('nothing is ordered while an article in the basket %s', async (_what, id, reason) => {
  localCache.articles[11].disabled = 1;
  localCache.articles[13] = { id_menu_cart: 8, menu_name: 3 };
  localCache.articles[14] = { id_menu_cart: 9, menu_name: 3 };
  localCache.articles[15] = { id_menu_cart: 10, menu_name: 3 };
  open({ a: entry(id), b: entry(12) });
  await tap('.order-button');
  expect([texts('.popup-classic .content'), start.mock.calls]).toEqual([[expect.stringMatching(reason)], []]);
  await tap(id === 99 ? '.kesto-basket-gone .kesto-btn' : '.minus');
  await tap('.order-button');
  expect(start).toHaveBeenCalledOnce();
});

test.each([
  ['no onions [please]', 'no onions [please]'],
  ['[1, 2]', '[1, 2]'],
  ['<img src=x> {{7*7}}', '<img src=x> {{7*7}}'],
  ['[["Mira","<b>hot</b>",1,1],["Cook","yes",2,2]]', '«<b>hot</b>»'],
  ['[]', ''],
])('the comment %s shows as %s', (order_comment, shown) => {
  open({ a: entry(11, { order_comment }) });
  expect($('[data-designer="basket-comment"]').text().trim()).toBe(shown);
});

test('an article that has left the content can only be removed', async () => {
  open({ a: entry(99), b: entry(12), c: entry(99) });
  expect([texts('[data-designer="menu_name"]'), counts()]).toEqual([['Article not found', 'Burger'], ['1']]);
  await tap('.kesto-basket-gone .kesto-btn');
  expect([texts('[data-designer="menu_name"]'), stored()]).toEqual([['Burger'], ['b']]);
});

test('the open basket of a guest in a room learns of an article that has left the content', () => {
  open({ a: entry(11), b: entry(12) });
  localCache.articles[11].deleted = 1;
  vrel.app.backend_user_types.selectUserType(true, false, true);
  expect(texts('[data-designer="menu_name"]')).toEqual(['Article not found', 'Burger']);
});

test.each(['writing', 'done'])('new content leaves a guest the note for a plug-in that they are %s', async (state) => {
  kesto_extend_basket_popup('note', (area) => void area.append('<textarea>'));
  open({ a: entry(11) });
  const [field] = $('textarea').trigger('focus').val('no nuts');
  if (state === 'done') field.blur();
  localCache.articles[11].menu_price = '5';
  await vrel.app.backend_user_types.selectUserType(true, false, true);
  expect([$('textarea').is(field), document.activeElement === field]).toEqual([true, state === 'writing']);
  expect([texts('.kesto-basket-total-amount'), counts()]).toEqual([['5.00 CHF'], ['1']]);
});

test('new content leaves what a guest has ticked for a plug-in', async () => {
  kesto_extend_basket_popup('cutlery', (area) => void area.append('<input type="checkbox">'));
  open({ a: entry(11) });
  $('[type="checkbox"]')[0].click();
  await vrel.app.backend_user_types.selectUserType(true, false, true);
  expect($('[type="checkbox"]').is(':checked')).toBe(true);
});

test('the keyboard stays in the field of a plug-in, and a second Enter orders nothing where the first has removed it', () => {
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as any); // all is in sight
  kesto_extend_basket_popup('code', (area) => void area.append('<input class="code">'));
  open({ a: entry(11) });
  $('.code').trigger('focus');
  kesto_extend_basket_popup('code', (area) => void area.append('<input class="code"><input>'));
  vrel.basket.display();
  expect($('.code').is(':focus')).toBe(true);
  kesto_extend_basket_popup('code', () => {});
  vrel.basket.display();
  expect($('.order-button').is(':focus')).toBe(false);
  vi.mocked(Element.prototype.getClientRects).mockRestore();
});

test('a plug-in hears of what comes from elsewhere, though the keyboard is in its field and it has had all drawn anew', () => {
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as any); // all is in sight
  const draw = vi.fn((area: JQuery, _redisplay: () => void): void => {
    area.append('<input class="code">');
  });
  kesto_extend_basket_popup('code', draw);
  open({ a: entry(11) });
  $('.code').trigger('focus');
  draw.mockImplementationOnce((_area, redisplay) => redisplay());
  vrel.basket.display();
  expect($('.code').is(':focus')).toBe(true);
  draw.mockClear();
  vrel.app.backend_user_types.selectUserType(true, false, true);
  expect(draw).toHaveBeenCalled();
  vi.mocked(Element.prototype.getClientRects).mockRestore();
});

test('who is typing a count goes on with that dish, though one above it leaves, and keeps the note beside it', async () => {
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as any); // all is in sight
  kesto_extend_basket_popup('note', (area) => void area.append('<textarea>'));
  open({ a: entry(11), b: entry(12) });
  $('textarea').val('no nuts');
  $('input')[1].focus();
  $('input')[1].dispatchEvent(new Event('keyup')); // of the key that has brought the focus here
  expect($('textarea').val()).toBe('no nuts');
  localCache.articles[11].deleted = 1;
  vrel.app.backend_user_types.selectUserType(true, false, true);
  expect(document.activeElement).toBe($('input')[0]);
  vi.mocked(Element.prototype.getClientRects).mockRestore();
});

test('plug-ins hold the basket back, and have it drawn again in the same dialog', () => {
  const [hook, draw, cancelled] = [vi.fn(), vi.fn(), vi.fn()];
  kesto_register_on_basket_click('age', hook);
  kesto_extend_basket_popup('tips', draw);
  open({ a: entry(11) }, cancelled);
  hook.mock.lastCall?.[1]();
  expect([hook.mock.calls.length, $('.vrelModal').length]).toEqual([2, 0]);
  hook.mock.lastCall?.[0]();
  hook.mockImplementation((next) => next());
  basket[7].b = entry(12);
  draw.mock.lastCall?.[1]();
  expect([hook.mock.calls.length, $('.vrelModal, .order-button').length, counts()]).toEqual([3, 2, ['1', '1']]);
  vrel.modal.closeLast();
  expect(cancelled).toHaveBeenCalledOnce();
});

test('a plug-in that has the basket drawn again while it is drawn leaves one total', () => {
  kesto_extend_basket_popup('cover', (_area, redisplay) => {
    if (vrel.basket.meta.get('cover')) return;
    vrel.basket.meta.set('cover', 2);
    redisplay();
  });
  open({ a: entry(11) });
  expect([texts('.basket_total'), $('.order-button').length]).toEqual([['Total amount4.50 CHF'], 1]);
});

test('the open basket shows what a guest has answered a plug-in about a dish, and keeps the focus', async () => {
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as any); // all is in sight
  let answer = (): void => {};
  kesto_register_on_basket_add_function((orderId, _articleId, next) => {
    const question = vrel.modal.new('Cutlery?', '', true);
    answer = () => {
      basket[7][orderId].order_comment = 'no cutlery';
      next();
      vrel.modal.close(question);
    };
  });
  open({ a: entry(11) });
  $('.plus').trigger('focus');
  await tap('.plus');
  answer();
  expect(counts()).toEqual(['1', '1']);
  expect(document.activeElement).toBe($('.plus')[0]);
  vi.mocked(Element.prototype.getClientRects).mockRestore();
  delete window.$KESTO_REGISTER_ON_BASKET_ADD_FUNCTION;
});

test('plug-ins say why nothing can be ordered, or switch the button off; one that throws hinders nobody', async () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => {});
  localCache.offers = {}; // nor do rules that nobody has set
  let button: any;
  kesto_extend_basket_popup('broken', () => JSON.parse('{'));
  kesto_extend_basket_popup('minimum', (area, _redisplay, { v }) => {
    button = v;
    if (Object.keys(basket[7]).length < 2) area.append($('<p>').attr('data-error', '{"en":"Two at least"}'));
  });
  open({ a: entry(11) });
  await tap('.order-button');
  expect(texts('.popup-classic .content')).toEqual(['Two at least']);
  await tap('.plus');
  await Object.assign(button, { disabled: true });
  await tap('.order-button');
  expect(start).not.toHaveBeenCalled();
  await Object.assign(button, { disabled: false, disabledByPlugin: true });
  await tap('.order-button.button-grey');
  expect(start.mock.calls).toEqual([['', false, 7]]);
});

test('a plug-in draws lines of its own: with their amount, or with a counter that it answers itself', async () => {
  basket = { 7: { a: entry(11, { amount: 2, order_status: 'sent' }), b: entry(12), c: entry(12) } };
  const draw = (orderID: string, args: object) => {
    const { _cd, ...rest } = basket[7][orderID];
    const data = { offerID: 7, orderID, basketEntry: JSON.stringify(rest) };
    return vrel.play.basketItem(rest.id_menu, vrel.modal.new(), { data, ...args });
  };
  const line = draw('a', { with_amount: true });
  expect(line.find('.article-container.sent.col-xs-12').text()).toBe('2x Soup4.50 CHF');
  const onPlus = vi.fn();
  draw('b', { bind: { onPlus } });
  await tap('.plus');
  expect([counts(), onPlus.mock.calls.length]).toEqual([['2'], 1]);
});

test.each([
  ['at once', (change: () => void) => change(), ['1', '1'], ['1']],
  ['late', setTimeout, ['2'], ['1', '1']],
])('what a plug-in makes a line of its own, %s, can be taken out', async (_when, answer, added, left) => {
  kesto_register_on_basket_add_function((orderId) => answer(() => (basket[7][orderId].seat = orderId)));
  open({ a: entry(11) });
  await tap('.plus');
  expect(counts()).toEqual(added);
  await new Promise((resolve) => setTimeout(resolve));
  await tap('.minus');
  expect([counts(), Object.keys(basket[7]).length]).toEqual([left, left.length]);
  delete window.$KESTO_REGISTER_ON_BASKET_ADD_FUNCTION;
});

test('what a plug-in puts into another line is counted there', async () => {
  kesto_register_on_basket_add_function((orderId) => (basket[7][orderId].order_type = 'happy'));
  open({ a: entry(11) });
  await tap('.plus');
  await tap('.plus');
  expect([counts(), Object.keys(basket[7]).length]).toEqual([['1', '2'], 3]);
  delete window.$KESTO_REGISTER_ON_BASKET_ADD_FUNCTION;
});

test('a counter shows no more than plug-ins let in', async () => {
  kesto_register_on_basket_add_function((orderId, articleId) => vrel.basket.remove(orderId, articleId));
  open({ a: entry(11) });
  await tap('.plus');
  expect(counts()).toEqual(['1']);
  delete window.$KESTO_REGISTER_ON_BASKET_ADD_FUNCTION;
});

test('a line that a plug-in fails to draw costs only itself', () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => {});
  vi.spyOn(vrel.play, 'basketItem').mockImplementationOnce(() => JSON.parse('{'));
  open({ a: entry(11), b: entry(12) });
  expect(texts('.kesto-basket-empty, .article-container, .basket_total')).toEqual([
    expect.stringContaining('Burger'),
    'Total amount14.50 CHF',
  ]);
});

test('a plug-in may change one line among many, also what its parts answer', async () => {
  const refuse = vi.fn();
  kesto_extend_template('mobile', 'basketItem', 'party', (line: JQuery, data) => {
    if (data.basketEntry.includes('party')) line.find('.minus').attr('v-on:click', 'refuse()');
    return line;
  });
  Object.assign(vrel.play.methods.basketItems.basketItems, { refuse });
  open({ a: entry(11), b: entry(11, { order_comment: 'party' }), c: entry(12) });
  for (const minus of $('.minus').get()) minus.click();
  expect([Object.keys(basket[7]), refuse.mock.calls.length]).toEqual([['b'], 1]);
  delete window.$KESTO_EXTEND_TEMPLATES;
});
