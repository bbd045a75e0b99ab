import { beforeEach, expect, test, vi } from 'vitest';

declare let localCache: Record<string, any>;

const { content } = vrel.platforms.mobile.modules;
const { swiper } = vrel.plugins;
const profile = vi.fn();
let isRealUser = false;

const offer = (id: number, more = {}) => ({
  id_menu_cart: id,
  parent_id: 0,
  cart_type: 'default',
  disabled: 0,
  deleted: 0,
  ...more,
});
const category = (id: number, more = {}) => ({
  id_category: id,
  id_menu_cart: 5,
  parent_id: 0,
  disabled: 0,
  deleted: 0,
  category_opts: '',
  ...more,
});
const article = (id: number, more = {}) => ({
  id_menu: id,
  id_menu_cart: 5,
  id_category: 0,
  article_type: 'default',
  otherOpts: '',
  disabled: 0,
  deleted: 0,
  ...more,
});

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(390);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  Object.assign(vrel.firebase.auth, { isRealUser: () => isRealUser, login_check_done: true });
  vrel.play.methods.bars.profile.click_profile = profile;
  profile.mockClear();
  isRealUser = false;
  document.body.innerHTML = '<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>';
  swiper.ele(true);
  vrel.app.resetLocalCache();
  loc = { id_location: 31, id_menu_carts: '7,5,6,9' };
  localCache = {
    offers: {
      5: offer(5, { sort: 'c:53,a:502,,a:501' }),
      6: offer(6),
      7: offer(7, { cart_type: 'group' }),
      8: offer(8, { parent_id: 7 }),
      9: offer(9, { parent_id: 7 }),
      10: offer(10, { disabled: 1 }),
    },
    cats: {
      51: category(51),
      53: category(53),
      54: category(54, { category_opts: '{"requires_auth":2}' }),
      56: category(56, { category_opts: '{"requires_auth":1,"segments":"3"}', disabled: 1 }),
      55: category(55, { category_opts: '{"is_link":1,"is_link_category":541}' }),
      541: category(541, { parent_id: 54 }),
      81: category(81, { id_menu_cart: 8 }),
      91: category(91, { id_menu_cart: 9, category_opts: '{"is_link":1,"is_link_category":81}' }),
    },
    articles: {
      501: article(501),
      502: article(502),
      503: article(503),
      511: article(511, { id_category: 51 }),
      601: article(601, { id_menu_cart: 6 }),
      811: article(811, { id_menu_cart: 8, id_category: 81 }),
    },
  };
  return () => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  };
});

/** What the active page shows, in order: kinds by their first letter. */
const shown = () =>
  swiper
    .getActive()
    .find('#content')
    .children('[data-id]')
    .not('.kesto-element-headings')
    .get()
    .map((element) => (/elements?-(.)/.exec(element.className)?.[1] ?? '') + element.dataset.id)
    .join(' ');
const tap = (kind: string, id: number) => swiper.getActive().find(`.kesto-element-${kind}[data-id="${id}"]`)[0].click();
const settle = () => vi.advanceTimersByTime(400);

test('what a server leaves out of a row hides nothing, but a category that leads nowhere is hidden', () => {
  for (const row of [localCache.offers[5], localCache.cats[51], localCache.articles[503]]) {
    delete row.disabled;
    delete row.deleted;
  }
  localCache.cats[91].id_menu_cart = 5;
  delete localCache.offers[8];
  content.show();
  settle();
  expect(shown()).toContain('o5');
  tap('offers', 5);
  settle();
  expect(shown()).toBe('c51 c54 c55 a503 c53 a502 a501');
});

test('a guest goes from the offers to a group, an offer and a category', () => {
  content.show();
  settle();
  expect(shown()).toBe('o7 o5 o6');
  tap('offers', 7);
  settle();
  expect(shown()).toBe('o9');
  mySwiper?.slidePrev(0);
  tap('offers', 5);
  settle();
  expect(shown()).toBe('c51 c54 c55 a503 c53 a502 a501');
  expect(swiper.getActive().attr('data-id')).toBe('7-5-0');
  tap('categories', 51);
  settle();
  expect([shown(), mySwiper?.slides.length]).toEqual(['a511', 3]);
});

test('a page comes with what fills the window, in the order of its owner, and the rest follows', () => {
  for (let id = 520; id < 530; id++) localCache.articles[id] = article(id, { id_category: 53 });
  localCache.cats[53].sort = 'a:521,a:520';
  content.show_content(5, 53);
  expect(shown()).toBe('a522 a523 a524 a525 a526 a527 a528 a529');
  settle();
  expect(shown()).toBe('a522 a523 a524 a525 a526 a527 a528 a529 a521 a520');
});

test.each(['a:502, a:501', 'a:502,x:501'])('the order "%s" counts as its owner means it', (sort) => {
  localCache.offers[5].sort = sort;
  content.show_content(5);
  settle();
  expect(shown()).toBe('c51 c53 c54 c55 a503 a502 a501');
});

test.each(['', null])('what has %j as its parent lies at the top', (none) => {
  localCache.offers[6].parent_id = localCache.cats[51].parent_id = localCache.articles[503].id_category = none;
  content.show();
  settle();
  expect(shown()).toBe('o7 o5 o6');
  tap('offers', 5);
  settle();
  expect(shown()).toBe('c51 c54 c55 a503 c53 a502 a501');
});

test('a category may lead into another offer', () => {
  content.show_content(5);
  content.show_content(9);
  expect(vrel.active.offer).toBe(9);
  settle();
  tap('categories', 91);
  settle();
  expect([swiper.getActive().attr('data-id'), shown()]).toEqual(['0-8-81', 'a811']);
  localCache.offers[8].disabled = 1;
  content.show_content(9);
  settle();
  expect(shown()).toBe('');
});

test('open pages follow the content, and what stays is left alone', () => {
  content.show_content(5);
  settle();
  const stays = swiper.getActive().find('[data-id="503"]')[0];
  localCache.articles[501].disabled = 1;
  localCache.articles[502].id_menu_cart = 6;
  delete localCache.cats[51];
  localCache.articles[504] = article(504);
  localCache.cats[53].parent_id = 54;
  vrel.platforms.mobile.helpers.refresh();
  expect(shown()).toBe('c54 c55 a503 a504');
  expect(swiper.getActive().find('[data-id="503"]')[0]).toBe(stays);

  // What comes back finds its old place.
  localCache.cats[51] = category(51);
  localCache.articles[501].disabled = 0;
  vrel.platforms.mobile.helpers.refresh();
  expect(shown()).toBe('c51 c54 c55 a503 a504 a501');
});

test('an article or a heading that a plug-in fails to draw costs only itself', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const fails = (): never => {
    throw new Error('no boat');
  };
  Object.assign(vrel.play.templates.articles, {
    boat: fails,
    typo: (_id: number, el: JQuery) => el.attr(':title', 'a b'),
  });
  localCache.articles[501].article_type = 'boat';
  localCache.articles[503].article_type = 'typo';
  const { getPicture } = vrel.play.templates.headings._all;
  Object.assign(vrel.play.templates.headings._all, { getPicture: fails });
  content.show_content(5);
  settle();
  expect(shown()).toBe('c51 c54 c55 a503 c53 a502');
  expect(new Set(error.mock.calls.map(String)).size).toBe(2);
  Object.assign(vrel.play.templates.headings._all, { getPicture });
});

test('what a plug-in draws around an article, or in its place, comes once and goes with it', () => {
  kesto_extend_template('mobile', 'article', 'own', (article, _args, { id_menu }) =>
    id_menu === 501 ? $('<i class="own">') : $('<b class="own">').append(article),
  );
  const { refresh } = vrel.platforms.mobile.helpers;
  const own = () => Array.from(swiper.getActive().find('.own'), ({ localName }) => localName).join('');
  content.show_content(5);
  settle();
  refresh();
  expect(own()).toBe('bbi');
  for (const id of [501, 503]) localCache.articles[id].disabled = 1;
  refresh();
  expect(own()).toBe('b');
  delete window.$KESTO_EXTEND_TEMPLATES;
});

test('what a plug-in sets beside each article keeps none of them from its place, nor from going', () => {
  const hooks: Record<string, unknown> = vrel.play.mounted.articles;
  hooks.default = function (this: any) {
    $(this.$el).after('<hr>');
  };
  content.show_content(5);
  settle();
  localCache.articles[503].disabled = 1;
  vrel.platforms.mobile.helpers.refresh();
  expect(shown()).toBe('c51 c54 c55 c53 a502 a501');
  delete hooks.default;
});

test('a protected category stays closed on every road, and the account opens in its place', () => {
  content.show_content(5);
  settle();
  const roads = [
    () => tap('categories', 54),
    () => tap('categories', 55),
    () => content.show_content(5, 54),
    () => content.show_content(5, 541),
  ];
  for (const road of roads) road();
  expect(profile).toHaveBeenCalledTimes(roads.length);
  expect(swiper.getActive().attr('data-category')).toBe('0');
  isRealUser = true;
  const [, signedIn] = profile.mock.lastCall?.at(-1) ?? [];
  signedIn();
  vi.advanceTimersByTime(1000);
  expect(swiper.getActive().attr('data-category')).toBe('541');
});

test.each<[asked: Record<string, unknown>, page: string, offers: string]>([
  [{ 'h-a-c-o': '5' }, '0-5-0', '5'],
  [{ 'h-a-c-o': '5', 'h-a-c-c': '51' }, '0-5-51', '5'],
  [{ 'h-a-c-o': '6', 'h-a-c-c': '51' }, '0-6-0', '6'],
  [{ 'h-a-c-o': '5', 'h-a-c-c': '99' }, '0-5-0', '5'],
  [{ 'h-a-c-o': '7' }, '7-0-0', '7 8 9'],
  [{ 'h-a-c-o': '9', 'h-a-c-c': '91' }, '0-8-81', '8 9'],
  [{ 'h-a-c-o': '10' }, '0-10-0', '10'],
  [{ 'h-a-c-o': '99' }, '0-0-0', '5 6 7 8 9 10'],
])('a code on a table that says %o leads to the page %s', (asked, page, offers) => {
  globalThis.$PARAMETERS = asked;
  content.show();
  settle();
  expect([swiper.getActive().attr('data-id'), Object.keys(localCache.offers).join(' ')]).toEqual([page, offers]);
  globalThis.$PARAMETERS = undefined;
});

test.each([
  [true, '0-5-541', 0],
  [false, '0-5-0', 1],
])("a code for a members' category waits until it is known who has come (a member: %s)", (isMember, page, asked) => {
  const { auth } = vrel.firebase;
  auth.login_check_done = false;
  const check = vi.spyOn(auth, 'isLoggedIn').mockReturnValue();
  globalThis.$PARAMETERS = { 'h-a-c-o': '5', 'h-a-c-c': '55' }; // leads on to the category
  content.show();
  settle();
  expect([swiper.getActive().attr('data-id'), profile.mock.calls.length]).toEqual(['0-5-0', 0]);
  isRealUser = isMember;
  auth.login_check_done = true;
  for (const [known] of check.mock.calls) if (known) known();
  settle();
  expect([swiper.getActive().attr('data-id'), profile.mock.calls.length]).toEqual([page, asked]);
  globalThis.$PARAMETERS = undefined;
});

test.each([
  ['belongs to it', 3, 'mira', '0-5-56', 0],
  ['belongs to another', 4, 'mira', '0-5-0', 1],
  ['has left for somebody who does', 3, 'tom', '0-5-0', 0],
])('a code for a customer group waits for the profile: whoever has come %s', (...[, group, uid, page, asked]) => {
  const { auth } = vrel.firebase;
  isRealUser = true;
  Object.assign(auth, { user: { uid: 'mira' }, isProfileLoaded: false });
  auth.user_data.profile = {};
  content.show_content(5);
  settle();
  content.show_content(5, 56);
  expect(profile).not.toHaveBeenCalled();

  Object.assign(auth, { user: { uid }, isProfileLoaded: true });
  auth.user_data.profile = { segments: { [`segment_id_${group}`]: '1' } };
  for (const loaded of Object.values(auth.callbacks.userDataLoaded)) loaded();
  settle();
  expect([swiper.getActive().attr('data-id'), profile.mock.calls.length, loader.isShown()]).toEqual([
    page,
    asked,
    false,
  ]);
});

test('without a line no profile comes, and the tap on a category of its group says so', () => {
  isRealUser = true;
  Object.assign(vrel.firebase.auth, { user: { uid: 'mira' }, user_data: { profile: {} }, isProfileLoaded: false });
  content.show_content(5, 56);
  vi.advanceTimersByTime(10_000);
  expect([$('.popup-classic').length, loader.isShown()]).toEqual([1, false]);
});

test('a page may be drawn into an element that is there, again and again', () => {
  const box = $('<div>').appendTo(document.body);
  const drawn = () => box.children('[data-id]').length;
  content.show_content(6, 0, { container: box, noMinHeight: true });
  settle();
  expect(drawn()).toBe(2);
  box.empty().trigger('recreate');
  settle();
  expect([drawn(), mySwiper?.slides.length]).toEqual([2, 0]);
});

test('an app with one offer opens it at once', () => {
  loc.id_menu_carts = '6';
  content.show();
  settle();
  expect([swiper.getActive().attr('data-id'), shown()]).toEqual(['0-6-0', 'a601']);
});

test('the description that a guest must see is shown once', () => {
  const dialog = vi.spyOn(vrel.modal, 'new');
  locales = { 1: { en: 'We deliver <b>hot</b>' }, 2: { en: 'Room service' } };
  Object.assign(localCache.offers[5], { desc_required: 1, cart_desc: 1, cart_name: 2 });
  content.show_content(5, 51);
  for (const _time of [1, 2]) {
    content.show_content(5);
    settle();
  }
  expect(dialog.mock.calls.map(([title]) => title)).toEqual(['Room service']);
});

test('a tap anywhere on an article tells more of it, once, unless its kind has a tap of its own', () => {
  const dialog = vi.spyOn(vrel.modal, 'new');
  locales = { 1: { en: 'Fish soup' }, 2: { en: 'With <b>saffron</b>' } };
  Object.assign(localCache.articles[501], { menu_name: 1, menu_desc: 2, menu_pics: 61 });
  content.show_content(5);
  settle();
  const picture = () => swiper.getActive().find('[data-id="501"] [data-designer="menu_pics"]')[0].click();
  tap('articles', 501);
  picture();
  expect(dialog.mock.calls.map(([title]) => title)).toEqual(['Fish soup']);
  vrel.modal.closeAll();
  picture();
  tap('articles', 503);
  expect(dialog).toHaveBeenCalledTimes(2);
  vrel.modal.closeAll();

  const kind: Record<string, any> = vrel.play.bindings.articles.default.MOBILE;
  kind.element = vi.fn();
  tap('articles', 501);
  expect([kind.element.mock.calls.length, dialog.mock.calls.length]).toEqual([1, 2]);
  delete kind.element;
});

test.each([
  ['default', ['Add', 'Cancel']],
  ['download', ['Close']],
])('the details of an article of the type "%s" have the buttons %j', (article_type, buttons) => {
  Object.assign(localCache.articles[501], { article_type, menu_desc: 2 });
  localCache.offers[5].publicOpts = { out: [{ table: 1 }] };
  content.show_content(5);
  settle();
  swiper.getActive().find('[data-id="501"] [data-designer="read_more"]')[0].click();
  expect(Array.from($('.vrel-modal-buttons a'), ({ textContent }) => textContent?.trim())).toEqual(buttons);
  vrel.modal.closeAll();
});

test('an empty page says so and leads back, until there is something on it', () => {
  content.show_content(5);
  content.show_content(5, 53);
  settle();
  const note = () => $('.kesto-empty');
  expect(note().text()).toBe('No offers found Back');
  note()[0].click();
  expect(swiper.getActive().attr('data-category')).toBe('0');
  const notesWith = (id: number, otherOpts: string) => {
    localCache.articles[id] = article(id, { id_category: 53, otherOpts });
    vrel.platforms.mobile.helpers.refresh();
    return note().length;
  };
  expect([notesWith(504, '{"requires_auth":1}'), notesWith(505, '')]).toEqual([1, 0]);
});

test.each(['__proto__', 'constructor', 'toString'])('a row that lies in %s reaches no other object', (name) => {
  localCache.articles[504] = article(504, { id_menu_cart: name, id_category: 'leak' });
  localCache.articles[505] = article(505, { id_category: name });
  content.show_content(5);
  settle();
  expect(({} as any)[name].leak).toBeUndefined();
  expect(shown()).toBe('c51 c54 c55 a503 c53 a502 a501');
});

test('callers may take the taps of elements over', () => {
  const box = $('<div>').appendTo(document.body);
  const taps = vi.fn();
  content.helpers.getOffer(5, box, { offer_click: taps });
  content.helpers.getCategory(54, box, { category_click: taps });
  content.helpers.getArticle(501, box, { article_click: taps });
  for (const element of box.children()) element.click();
  expect(taps.mock.calls.flat()).toEqual([5, 54, 501]);
  content.helpers.getArticle(99, box);
  expect(box.children()).toHaveLength(3);
});

test.each([
  ['menu_pics', 'picture_click'],
  ['read_more', 'desc_click'],
])('a tap on %s is one on the article, unless a caller takes it over', (part, name) => {
  const [onArticle, onPart] = [vi.fn(), vi.fn()];
  for (const taps of [{ no_details: true }, { [name]: onPart }]) {
    const box = $('<div>').appendTo(document.body);
    content.helpers.getArticle(501, box, { article_click: onArticle, ...taps });
    settle();
    box.find(`[data-designer="${part}"]`)[0].click();
  }
  expect([onArticle.mock.calls, onPart.mock.calls]).toEqual([[[501]], [[501]]]);
});
