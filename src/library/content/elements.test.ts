import { afterEach, beforeEach, expect, test, vi } from 'vitest';

declare let localCache: Record<string, any>;

const settled = () => new Promise((done) => setTimeout(done));
const box = () => $('<div>').appendTo(document.body);
const part = (element: unknown, name: string) => $(element as JQuery).find(`[data-designer="${name}"]`);

beforeEach(() => {
  pics = { 15: '/quay.svg' };
  Object.assign(globalThis, { mySwiper: null });
  locales = {
    1: { en: 'Restaurant' },
    2: { en: 'Open daily' },
    3: { en: 'Mains' },
    4: { en: 'Menu' },
    5: { en: 'Wine' },
  };
  loc.id_menu_carts = '5';
  const offer = {
    parent_id: 0,
    disabled: 0,
    deleted: 0,
    cart_type: 'default',
    cart_name: 1,
    cart_desc: 2,
    cart_pic: 15,
  };
  localCache.offers = { 5: { id_menu_cart: 5, ...offer, publicOpts: '{"btnColor":"red"}' } };
  const category = { id_menu_cart: 5, category_name: 3, category_subtext: 0, category_pic: 0, category_opts: '' };
  localCache.cats = {
    50: { id_category: 50, parent_id: 0, ...category, category_name: 4 },
    51: { id_category: 51, parent_id: 50, ...category },
    52: { id_category: 52, parent_id: 51, ...category, category_name: 5 },
  };
});

afterEach(() => {
  $(document.body).empty();
  delete window.$KESTO_UNREGISTER_CATEGORY_PLAY;
  delete window.$KESTO_EXTEND_TEMPLATES;
});

test('a picture that does not load leaves its place empty until it does', () => {
  const picture = vrel.play.offer(5, box()).find('img');
  expect(picture.attr('src')).toContain('/quay.svg');
  picture[0].dispatchEvent(new Event('error'));
  expect(picture.css('visibility')).toBe('hidden');
  picture[0].dispatchEvent(new Event('load'));
  expect(picture.css('visibility')).toBe('visible');
});

test('an offer of any kind is a tile with its picture and name', async () => {
  const taps = vi.fn();
  const offer = vrel.play.offer(5, box(), { bind: { element: taps } });
  expect(offer.is('[data-designer-group="offers"][data-offer-type="default"][role="button"]')).toBe(true);
  expect(offer.text()).toBe('Restaurant');
  expect(offer.find('img').attr('src')).toBe('/quay.svg');
  offer.trigger($.Event('keydown', { key: 'Enter' }));
  expect(taps).toHaveBeenCalledWith(5);
  localCache.offers[5].disabled = 1;
  await settled();
  expect(offer.attr('data-disabled')).toBe('1');

  localCache.offers[5].cart_type = 'boats';
  const other = vrel.play.offer(5, box());
  expect([other.attr('data-designer-group'), other.text()]).toEqual(['boats', 'Restaurant']);
});

test('a category may say which part of the menu it belongs to', () => {
  const taps = vi.fn();
  const category = vrel.play.category(52, box(), { bind: { element: taps }, displayParentCategory: true });
  expect(
    part(category, 'category_name')
      .get()
      .map((name) => name.textContent),
  ).toEqual(['Wine', 'Menu']);
  expect(part(category, 'category_pic').hasClass('visible')).toBe(false);
  (category as JQuery)[0].click();
  expect(taps.mock.lastCall?.[0]).toBe(52);
});

test('categories of withdrawn and unknown types are not drawn', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const container = box();
  localCache.cats[51].category_opts = '{"type":"rooms"}';
  expect(vrel.play.category(51, container)).toBeUndefined();
  expect(warn).toHaveBeenCalledWith('Missing Category Template Type:', 'rooms');
  kesto_unregister_category_play('rooms');
  expect(vrel.play.category(51, container)).toBe(true);
  expect(container.children()).toHaveLength(0);
  warn.mockRestore();
});

test('what needs a sign-in is marked, and the mark goes with the rule', async () => {
  localCache.cats[51].category_opts = '{"requires_auth":1}';
  const category = vrel.play.category(51, box()) as JQuery;
  expect(category.attr('data-requires-auth')).toBe('true');
  localCache.cats[51].category_opts = '';
  await settled();
  expect(category.attr('data-requires-auth')).toBeUndefined();
});

test('a page has a head, unless it is that of the only offer', () => {
  const slide = (category: number) => ({ activeIndex: 0, slides: [{ dataset: { category } }] });
  const head = (table: 'offers' | 'cats', category: number) => {
    Object.assign(globalThis, { mySwiper: slide(category) });
    return vrel.play.heading(table, 5, category, box());
  };
  const ofOffer = head('offers', 0);
  expect([ofOffer.attr('data-id'), ofOffer.text(), ofOffer.hasClass('displayNone')]).toEqual([
    '5-0',
    'Restaurant',
    true,
  ]);
  expect(part(ofOffer, 'info_icon').hasClass('displayNone')).toBe(false);
  const ofCategory = head('cats', 51);
  expect([ofCategory.text(), ofCategory.hasClass('displayNone')]).toEqual(['Mains', false]);
  expect(part(ofCategory, 'info_icon').hasClass('displayNone')).toBe(true);
  loc.id_menu_carts = '5,6';
  localCache.offers[6] = { ...localCache.offers[5] };
  expect(head('offers', 0).hasClass('displayNone')).toBe(false);
});

test('the head of an offer tells more about it', () => {
  vi.useFakeTimers();
  part(vrel.play.heading('offers', 5, 0, box()), 'info_icon')[0].click();
  vi.advanceTimersByTime(100);
  const dialog = $('.vrelModal');
  expect(dialog.text()).toContain('Open daily');
  expect(dialog.find('img').attr('src')).toBe('/quay.svg');
  dialog.find('.button-dark')[0].click();
  vi.advanceTimersByTime(1000);
  expect($('.vrelModal')).toHaveLength(0);
  vi.useRealTimers();
});

test('the slide button has the words and colours of its offer', () => {
  const button = vrel.play.splash_button(5, box());
  expect([button.text(), button[0].style.backgroundColor, button[0].style.color]).toEqual(['Open daily', 'red', '']);
  localCache.offers[5].publicOpts = { disableButton: '1' };
  expect(vrel.play.splash_button(5, box()).hasClass('displayNone')).toBe(true);
});

test('members of a group app are shown as their group wants, and never as markup', () => {
  const member = {
    _key: 'hk',
    name: '<b>Quay</b>',
    fullName: 'Quay House',
    country: 'CH',
    city: 'Bern',
    flag_stars: 3,
  };
  whitelabel = { data: { pages: { 'page-2': [{ _key: 'x' }, { ...member, flag_hot: 1 }] }, settings: {} } };
  vrel.active.page = 2;
  const tile = vrel.play.hotel('hk', box());
  expect(part(tile, 'hotel_container').text()).toBe('<b>Quay</b>');
  expect(
    part(tile, 'star')
      .get()
      .map((star) => star.className.split(' ').pop()),
  ).toEqual(['delay-3', 'delay-2', 'delay-1']);
  expect(part(tile, 'flag_hot').is('.visible') && part(tile, 'flag_hot').text()).toBe('Popular');
  expect(part(tile, 'flag_new').is('.visible')).toBe(false);

  const settings = { qk_hotelgroup_useFullName: 1, qk_hotelgroup_showCountry: 1, qk_hotelgroup_showCity: '1' };
  whitelabel.data.settings.global_settings = settings;
  expect(part(vrel.play.hotel('hk', box()), 'hotel_container').text()).toBe('Quay HouseSwitzerlandBern');
  expect(vrel.play.hotel('gone', box())).toBeUndefined();
});

test('a line of the basket leaves the row of its article alone, and its extensions know the entry', () => {
  localCache.articles = { 7: { id_menu: 7 } };
  Object.assign(vrel.play.templates.basketItems, {
    basketItems: (_id: number, line: JQuery) => line.append('<b v-text="orderID + localCache.id_menu"></b>'),
  });
  kesto_extend_template('mobile', 'basketItem', 'note', (line: JQuery, { orderID }: any) => line.append(`-${orderID}`));
  const line = vrel.play.basketItem(7, box(), { data: { orderID: 'a' } });
  expect([line.text(), line.attr('data-designer-group')]).toEqual(['a7-a', 'basketItems']);
  expect(localCache.articles[7]).toEqual({ id_menu: 7 });
});
