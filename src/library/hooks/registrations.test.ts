import { expect, test, vi } from 'vitest';

test('an entry is stored as it is, or with its arguments as members; a later one takes its place', () => {
  const [first, second, other] = [vi.fn(), vi.fn(), vi.fn()];
  kesto_register_on_order_sent('a', first);
  kesto_register_on_order_sent('b', other);
  kesto_register_on_order_sent('a', second);
  expect(Object.entries(window.$KESTO_REGISTER_ON_ORDER_SENT ?? {})).toEqual([
    ['a', second],
    ['b', other],
  ]);
  kesto_register_order_rule('table', false, 'Table', 'Where do you sit?', 'button-blue', 'icon', first);
  expect(window.$KESTO_REGISTER_ORDER_RULE?.table).toEqual({
    buyable: false,
    title: 'Table',
    text: 'Where do you sit?',
    btnClass: 'button-blue',
    icon: 'icon',
    fn: first,
  });
});

test("a plug-in's link for the station's side menu joins the built-in ones, before any station has started", () => {
  kesto_register_station_sidebar_link('perm_rota', { link: 'nav=rota', icon: 'ion-calendar' });
  expect(Object.keys(vrel.platforms.station.permissions).slice(-2)).toEqual(['perm_socialu', 'perm_rota']);
});

test('content entities are told apart by scope, entity and alias', () => {
  kesto_register_entity('', 'cats', 'c');
  kesto_register_entity('', 'cats', 'categories');
  kesto_register_entity('pics', '', 'pics', null, null, '1');
  kesto_register_entity('', 'cats', 'c', () => true);
  const entries = Object.values(window.$KESTO_REGISTER_ENTITY ?? {});
  expect(entries.map(({ scope, alias, not_json }) => [scope, alias, not_json])).toEqual([
    ['localCache', 'c', false],
    ['localCache', 'categories', false],
    ['pics', 'pics', true],
  ]);
  expect(entries[0].condition).toBeTypeOf('function');
});

test('entries with rules of their own', () => {
  const fn = vi.fn();
  kesto_register_on_basket_add_function(fn);
  kesto_register_on_basket_add_function(fn);
  kesto_register_order_sent_message('a', () => true, 'Thanks', 'icon', 'red');
  kesto_register_order_sent_message('b', () => true, 'Thanks', 'icon', 'red', 0);
  kesto_register_order_catchable_error('card', fn);
  kesto_register_article_step('mobile_article', 'order_ingredients', fn, ['default']);
  kesto_register_poll_dependency(fn);
  kesto_register_poll_dependency();
  window.$KESTO_EXTEND_ITEM_PRICE_CALCULATOR = [fn] as any; // as older plug-ins made it
  kesto_extend_item_price_calculator('tip', fn);
  expect(window).toMatchObject({
    $KESTO_REGISTER_ON_BASKET_ADD_FUNCTION: [fn, fn],
    $KESTO_REGISTER_ORDER_SENT_MESSAGE: { a: { priority: 1 }, b: { priority: 0 } },
    $KESTO_REGISTER_ORDER_CATCHABLE_ERROR: { catchable_error_card: fn },
    $KESTO_REGISTER_MOBILE_ARTICLE_STEP: { order_ingredients: { fn, types: ['default'] } },
    $KESTO_REGISTER_POLL_DEPENDENCY: fn,
  });
  expect(window.$KESTO_EXTEND_ITEM_PRICE_CALCULATOR).toEqual({ tip: fn });
});

test('a pending payment is taken over once', () => {
  const pay = vi.fn(() => {
    throw new Error('no');
  });
  kesto_register_on_pending_payment(pay);
  const call = () => kesto_call_on_pending_payment({ id_order_group: 1 }, {}, () => {});
  expect(call).toThrow('no');
  call();
  expect(pay).toHaveBeenCalledTimes(1);
});

test('work for the first content runs at once when content is there', () => {
  const [early, late] = [vi.fn(), vi.fn()];
  kesto_register_on_first_content_shown('a', early);
  globalThis.$ContentIsShown = true;
  kesto_register_on_first_content_shown('b', late);
  expect(window.$KESTO_REGISTER_ON_FIRST_CONTENT_SHOWN).toEqual({ a: early });
  expect(early).not.toHaveBeenCalled();
  expect(late).toHaveBeenCalledTimes(1);
});

test('the profile may be edited unless the app or a plug-in refuses', () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  expect(kesto_is_profile_edit_allowed()).toBe(true);
  kesto_register_edit_profile_condition('undecided', () => 0);
  kesto_register_edit_profile_condition('fails', () => {
    throw new Error('no answer');
  });
  expect(kesto_is_profile_edit_allowed()).toBe(true);
  kesto_register_edit_profile_condition('refuses', () => false);
  expect(kesto_is_profile_edit_allowed()).toBe(false);
  kesto_register_edit_profile_condition('refuses', () => true);
  global_settings.appflow_disable_profile_changes = '1';
  expect(kesto_is_profile_edit_allowed()).toBe(false);
  vi.restoreAllMocks();
});

test('links to other sites open outside the app', () => {
  const opened = vi.fn();
  Object.assign(globalThis, { external: opened });
  document.body.innerHTML = `<a href="#">top</a> <a class="btn-large" href="http://a.example">button</a>
    <a id="out" href="https://b.example/?a=1">out</a> <p contenteditable><a href="https://c.example">edited</a></p>`;
  const old = vi.fn(() => false);
  $('a').on('click', old);
  kesto_unbind_links();
  kesto_unbind_links();
  for (const link of document.querySelectorAll('a')) link.click();
  expect(old).toHaveBeenCalledTimes(3);
  expect($('p a').attr('class')).toBeUndefined();
  expect(opened.mock.calls).toEqual([['https://b.example/?a=1']]);
});
