import { beforeEach, expect, test, vi } from 'vitest';

declare let localCache: Record<string, any>;

const { content } = vrel.platforms.mobile.modules;
const { swiper } = vrel.plugins;
const RECORD = 'localUser.viewedSlides';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(390);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  document.body.innerHTML = '<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>';
  swiper.ele(true);
  window.innerWidth = 390;
  localStorage.clear();
  fqdn = 'demo.example';
  vrel.platforms.mobile.temp_data.content.slidesFinished = [];
  loc = { id_location: 31, id_menu_carts: '21,22,5,6', slide_change_type: 0, slide_last_change: 7 };
  const row = (id: number, cart_type: string, more = {}) => ({
    id_menu_cart: id,
    cart_type,
    parent_id: 0,
    disabled: 0,
    deleted: 0,
    ...more,
  });
  localCache = {
    offers: {
      5: row(5, 'default'),
      6: row(6, 'default'),
      21: row(21, 'info', { publicOpts: '{"clickContainer":1}' }),
      22: row(22, 'info'),
    },
  };
  return () => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  };
});

const start = () => {
  swiper.delete_all();
  content.show();
  vi.advanceTimersByTime(1500);
  return $('.main.splashed')
    .get()
    .map(({ dataset }) => dataset.offer);
};
const active = () => swiper.getActive().attr('data-offer');
const turn = () => vi.advanceTimersByTime(500);

test('slides come first, one after the other, and only once', () => {
  localStorage.setItem(RECORD, '[]'); // as some servers write an empty record
  expect(start()).toEqual(['21', '22']);
  expect(active()).toBe('21');
  swiper.getActive().find('.kesto-element-splash-buttons')[0].click();
  turn();
  expect(active()).toBe('22');
  swiper.getActive().find('.kesto-element-splash-buttons')[0].click();
  turn();
  expect(active()).toBe('0');
  expect(JSON.parse(localStorage[RECORD])).toEqual({ 'demo.example': { 31: { ts: 7, s: ['21', '22'] } } });
  expect(start()).toEqual([]);
});

test('the way on is read after the words, also when the slide was updated', () => {
  const words = { id_menu_cart: 21, id_category: 0, article_type: 'default', disabled: 0, deleted: 0 };
  localCache.articles = { 211: { ...words, id_menu: 211 }, 212: { ...words, id_menu: 212, disabled: 1 } };
  start();
  localCache.articles[212].disabled = 0;
  vrel.platforms.mobile.helpers.refresh();
  const order = swiper.getActive().find('.main').children().get();
  expect(order.map(({ dataset }) => dataset.id)).toEqual(['211', '212', '21']);
});

test('no slide comes after the guest has left', () => {
  content.show();
  vi.advanceTimersByTime(50);
  swiper.delete_all();
  vi.advanceTimersByTime(1500);
  expect(mySwiper?.slides).toHaveLength(0);
});

test('a tap anywhere goes on by one slide, however often the slide was updated', () => {
  start();
  vrel.platforms.mobile.helpers.refresh();
  swiper.getActive().find('.main')[0].click();
  turn();
  expect(active()).toBe('22');
  swiper.getActive().find('.main')[0].click();
  turn();
  expect(active()).toBe('22');
});

test.each<[type: number, seen: object, due: string[]]>([
  [0, { ts: 1, s: [] }, []],
  [0, { ts: null, s: [] }, ['21', '22']],
  [1, { ts: 1, s: ['21'] }, ['22']],
  [2, { ts: 1, s: ['21', '22'] }, ['21', '22']],
])('a view of type %i, of which %o was seen, shows the slides %o', (type, seen, due) => {
  loc.slide_change_type = type;
  localStorage[RECORD] = JSON.stringify({
    'demo.example': { 31: seen },
    'other.example': { 31: { ts: 1, s: ['22'] } },
  });
  expect(start()).toEqual(due);
});

test('slides of which nobody knows when they changed come only once too', () => {
  loc.slide_last_change = '';
  start();
  content.helpers.closeSlidesAndSidebar();
  vrel.platforms.mobile.temp_data.content.slidesFinished = [];
  expect(start()).toEqual([]);
});

test('whoever comes for something else sees none', () => {
  vrel.status.push_received = true;
  expect(start()).toEqual([]);
  expect(vrel.status.push_received).toBeNull();
  expect(start()).toEqual([]);
});

test('wide windows have no slides', () => {
  window.innerWidth = 1025;
  expect(start()).toEqual([]);
});
