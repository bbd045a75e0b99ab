import { beforeEach, expect, test, vi } from 'vitest';
import { tellNotFound } from '../app-views/read-view';

declare let global_settings: Record<string, any>;
declare let localCache: Record<string, any>;

const { content } = vrel.platforms.mobile.modules;
const drawn = vi.spyOn(content, 'show').mockImplementation(() => {});
const settings = () => whitelabel.data.settings;

beforeEach(() => {
  drawn.mockClear();
  vi.spyOn(language, 'autoSet').mockImplementation(() => {});
  if (!Object.keys(window.$KESTO_REGISTER_ENTITY ?? {}).length) vrel.app.makeReady();
  whitelabel = {
    connect: { uid: 'a' },
    data: { settings: { global_settings: { main: 'blue', __STORES__: { 3: { main: 'red' } } } } },
  };
});

test('a view replaces the tables that it brings, and leaves the others', () => {
  vrel.public.show({ a: { 1: { id: 1 } }, c: { 5: { id: 5 } }, l: { 31: { id_location: 31 } } });
  vrel.public.show({ a: { 2: { id: 2 } }, l: [null, { id_location: 32 }], design: { newVersion: 1, 31: { x: 1 } } });
  expect(Object.keys(localCache.articles)).toEqual(['2', 'auth', 'absence']);
  expect(Object.keys(localCache.cats)).toEqual(['5']);
  expect([loc.id_location, localCache.design[31]]).toEqual([32, '{"x":1}']);
  expect(drawn).toHaveBeenCalledTimes(2);
});

test('a view adds its design to those that came as one text', () => {
  localCache.design = '{"30":"{}"}';
  vrel.public.show({ l: { 31: { id_location: 31 } }, design: { x: 1 } });
  expect(localCache.design).toEqual({ 30: '{}', 31: '{"x":1}' });
});

test('settings of a store hold as long as one of its views is shown', () => {
  const colours = [3, 1, undefined].map((store) => {
    vrel.public.show({ l: { 1: { id_location: 1, cms_stores_id: store } } });
    return global_settings.main;
  });
  expect(colours).toEqual(['red', 'blue', 'blue']);
  expect(settings().global_settings.main).toBe('blue');
});

test('records and lists among the settings change with the store, and the stored ones stay as they came', () => {
  const base = { bar: { size: 1 }, sort: ['a', 'b'] };
  const store = { bar: { size: 2, colour: 'red' }, sort: ['c'] };
  const stored = { ...base, __STORES__: { 3: store } };
  settings().global_settings = structuredClone(stored);
  for (const id of [3, 1, 3, 1]) {
    vrel.public.show({ l: { 1: { id_location: 1, cms_stores_id: id } } });
    const { bar, sort } = global_settings;
    expect({ bar, sort }).toEqual(id === 3 ? store : base);
  }
  expect(settings().global_settings).toEqual(stored);
});

test('hooks of plug-ins run after each display or once, also when one fails', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const [always, once] = [vi.fn(), vi.fn()];
  kesto_register_content_ready(always, true);
  kesto_register_content_ready(() => {
    throw new Error('no');
  });
  kesto_register_content_ready(once);
  vrel.public.show({}, false, 'define_variables');
  vrel.public.show({}, false, 'define_variables');
  expect([always, once, error].map((fn) => fn.mock.calls.length)).toEqual([2, 1, 1]);
  expect(drawn).not.toHaveBeenCalled();
});

test('who waits for the data goes on once in place of the drawing', () => {
  const callback = vi.fn();
  vrel.public.show_callback = callback;
  vrel.public.show({});
  vrel.public.show({});
  vrel.public.show({}, false, '', { content: false });
  expect([callback.mock.calls.length, drawn.mock.calls.length]).toEqual([1, 1]);
});

test('a view brings its languages and currency', () => {
  vrel.public.show({ others: { qk_languages: 'en,de', qk_startLang: 'de', qk_currency: 'CHF' } });
  expect([qk_languages, qk_startLang, qk_currency]).toEqual(['en,de', 'de', 'CHF']);
  vrel.public.show({});
  expect([settings().qk_languages, qk_startLang]).toEqual(['en,de', 'de']);
});

test('views that name no language have it chosen once in a page, and every other one at each display', () => {
  globalThis.lang_asked = undefined;
  const choose = vi.spyOn(language, 'autoSet').mockClear();
  for (const others of [{}, {}, { qk_startLang: 'de' }, { qk_startLang: 'de' }]) vrel.public.show({ others });
  expect([choose.mock.calls.length, lang_asked]).toEqual([3, true]);
});

test('a dead code on a first visit has the language chosen, and so has the first view after it', () => {
  Object.assign(loc, { id_location: undefined });
  Object.assign(globalThis, { lang_asked: undefined, qk_startLang: '' });
  settings().qk_startLang = '';
  const choose = vi.spyOn(language, 'autoSet').mockClear();
  tellNotFound();
  expect(choose).toHaveBeenCalledTimes(1);
  vrel.public.show({ others: { qk_languages: 'en,de' } });
  expect(choose).toHaveBeenCalledTimes(2);
});

test('after a view with another start language the language is chosen again', () => {
  globalThis.lang_asked = true;
  const choose = vi.spyOn(language, 'autoSet').mockClear();
  vrel.public.show({ others: { qk_startLang: 'de' } });
  settings().qk_startLang = '';
  vrel.public.show({});
  vrel.public.show({});
  expect(choose).toHaveBeenCalledTimes(2);
});

test('the side menu of a group keeps what plug-ins have added, and follows the language', () => {
  whitelabel.connect = { uid: 'town', type: 2 };
  languages.activeLang = 'en';
  const drawn = vi.spyOn(sidebar, 'set').mockClear();
  vrel.public.show({});
  expect(drawn).not.toHaveBeenCalled();
  vi.spyOn(language, 'autoSet').mockImplementation(() => {
    languages.activeLang = 'de';
  });
  vrel.public.show({ others: { qk_startLang: 'de' } });
  expect(drawn).toHaveBeenCalledOnce();
  languages.activeLang = 'en';
});

test("back from another member, the group's menu leads a room's guest out again", () => {
  for (const key of ['x-kesto-token1', 'x-kesto-token2', 'appData']) vrel.cookie.set(key, 'a');
  hotel = 'demo';
  whitelabel.connect = { uid: 'bakery', type: 1, public: true };
  vrel.public.show({});
  whitelabel.connect = { uid: 'town', type: 2 };
  const drawn = vi.spyOn(sidebar, 'set').mockClear();
  vrel.public.show({});
  vrel.public.show({});
  expect(drawn).toHaveBeenCalledOnce();
});

test.each([
  ['en,de', ''],
  [undefined, 'en'],
])('an app without a start language that offers %s has "%s"', (qk_languages, start) => {
  qk_startLang = 'en';
  whitelabel.data = { settings: { qk_languages } };
  vrel.public.show({}, false, 'define_variables');
  expect(qk_startLang).toBe(start);
});

test('requests and clocks go by the app that is shown; whoever waits for its settings runs once', () => {
  const ready = vi.fn();
  vrel.platforms.mobile.temp_data.app_view.getActiveAppView_callback.test = ready;
  vrel.public.set_pApi_settings({ fqdn: 'b.example', serverToken: 't', timezone: 'Asia/Tokyo' }, 'b');
  expect([vrel.helpers.getActiveFqdn(), pApi_serverToken, timezone]).toEqual(['b.example', 't', 'Asia/Tokyo']);
  vrel.public.set_pApi_settings(undefined, 'b', true);
  vrel.public.set_pApi_settings({ fqdn: 'c.example' }, 'c', true);
  expect([ready.mock.calls.length, pApi_fqdn, timezone]).toEqual([
    1,
    'c.example',
    Intl.DateTimeFormat().resolvedOptions().timeZone,
  ]);
});

test('a business hears nothing of what the guest did in the modules of another', () => {
  vrel.public.set_pApi_settings({}, 'b');
  kesto_register_global_variable('GC-DATA', { 3: { DataSources: { id: 17 } } });
  const isKept = ['b', 'c'].map((uid) => {
    vrel.public.set_pApi_settings({}, uid);
    return 'GC-DATA' in (window.$KESTO_GLOBALS ?? {});
  });
  expect(isKept).toEqual([true, false]);
});

test('a visited app has its own basket, and a view of the running app has that of the app', () => {
  localCache.offers = { 5: {} };
  basket = { 5: {} };
  vrel.basket.save();
  const offersAt = (connect: object) => {
    whitelabel.connect = { ...connect, public: true };
    vrel.public.set_pApi_settings({ fqdn: 'b.example' }, 'b');
    return Object.keys(basket);
  };
  expect([{ uid: 'b' }, { uid: 'a', packageName: 'com.a' }].map(offersAt)).toEqual([[], ['5']]);
});

test('the settings of the running app make it no member of itself', () => {
  whitelabel = { connect: { uid: 'town', packageName: 'com.vrelhaven.town' } };
  container = $('<div id="content">');
  mySwiper = { slides: $('<div>').append(container).get(), activeIndex: 0 } as any;
  for (const [uid, member] of Object.entries({ town: 0, bakery: 'bakery' })) {
    vrel.public.set_pApi_settings({}, uid);
    expect(vrel.active.hotel()).toBe(member);
  }
});

test.each(['__proto__', 'constructor', 'toString'])('a record from the source %s reaches no other object', (source) => {
  vrel.public.read_single_data(source, 'leak', {});
  expect(({} as any)[source].leak).toBeUndefined();
});
