import { beforeEach, expect, test, vi } from 'vitest';
import { setOff } from '../../core/trip';

declare let localCache: Record<string, any>;

const { swiper } = vrel.plugins;
const setState = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(390);
  vrel.play.temp.header_instance = { setState };
  whitelabel = {};
  document.body.innerHTML = '<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>';
  swiper.noSwiperAnimation = true;
  swiper.ele(true);
  return () => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  };
});

function open(...names: string[]) {
  for (const name of names) swiper.new({ 'data-name': name });
}
/** The names of the pages, the active one in capitals. */
const stack = () =>
  Array.from(mySwiper?.slides ?? [], (page) => {
    const name = page.dataset.name ?? '';
    return page === swiper.getActive()[0] ? name.toUpperCase() : name;
  }).join(' ');

test('a new page is the active one, and screens are drawn into it', () => {
  localCache.offers = { 7: { cart_type: 'rooms' }, 8: { cart_type: 'default' } };
  open('a');
  swiper.new({ 'data-name': 'b', 'data-offer': 7 });
  expect(stack()).toBe('a B');
  const page = swiper.getActive();
  expect(page.children('#content')[0]).toBe(container[0]);
  expect([page.attr('data-swipe-index'), page.attr('data-design'), container.attr('data-offer')]).toEqual([
    '1',
    'rooms',
    '7',
  ]);
  expect(page[0].style.height).toBe(`${window.innerHeight}px`);
  swiper.new({ 'data-name': 'c', 'data-offer': 8, stay: true });
  expect(stack()).toBe('a B c');
  expect([container.attr('data-name'), container.attr('data-design')]).toEqual(['c', 'design']);
});

test('who steps back no longer waits for another app, which pages that the app draws anew don’t stop', () => {
  open('a', 'b', 'c');
  const trip = setOff();
  swiper.delete(2);
  expect([stack(), trip.isOff]).toEqual(['a B', false]);
  mySwiper?.slidePrev();
  expect([stack(), trip.isOff]).toEqual(['A b', true]);
});

test('who goes back while a member of the group is on its way, and its list has gone already, stays in the group', () => {
  open('start', 'list');
  swiper.delete_all(true, '', true);
  setOff();
  const [home, leave] = [vi.spyOn(swiper, 'home'), vi.spyOn(history, 'back').mockReturnValue()];
  home.mockReturnValue();
  dispatchEvent(new PopStateEvent('popstate', { state: { step: history.state.step - 1 } }));
  expect([home.mock.calls.length, leave.mock.calls.length]).toEqual([1, 0]);
});

test.each<[button: string, press: () => void]>([
  ['the browser', () => void dispatchEvent(new PopStateEvent('popstate', { state: { step: -1 } }))],
  ['the header', () => void vrel.play.bindings.headers.headers.MOBILE.back()],
])('nor who leaves a visited app by the button of %s', (_button, press) => {
  whitelabel = { connect: { public: true } };
  open('a');
  const trip = setOff();
  const restart = vi.spyOn(vrel.app, 'isApp').mockReturnValue(false);
  press();
  expect([restart.mock.calls.length, trip.isOff]).toEqual([1, true]);
});

test('the keyboard begins a new page at its title or first tile, and goes on where it has left the one before', async () => {
  const tile = $('<i role="button" tabindex="0">');
  const title = $('<b data-designer="title" tabindex="-1">');
  open('a');
  tile.appendTo(container).trigger('focus');
  for (const beginning of [title, tile.clone()]) {
    open('b');
    beginning.appendTo(container);
    await Promise.resolve();
    expect(document.activeElement).toBe(beginning[0]);
  }
  mySwiper?.slideTo(0, 0);
  await Promise.resolve();
  expect(document.activeElement).toBe(tile[0]);
});

test('after a step back the offer of that page is the open one', () => {
  for (const [offer, category] of [
    [0, 0],
    [5, 52],
    [6, 0],
  ])
    swiper.new({ 'data-offer': offer, 'data-category': category });
  mySwiper?.slideTo(1, 0);
  expect(vrel.active).toMatchObject({ offer: '5', category: '52' });
  mySwiper?.slideTo(0, 0); // a list of offers
  expect(vrel.active.offer).toBe('5');
});

test('taps are swallowed while a page comes in', () => {
  open('a');
  expect($('.invisible-prevent')).toHaveLength(1);
  vi.advanceTimersByTime(300);
  expect($('.invisible-prevent')).toHaveLength(0);
});

test.each<[name: string, act: () => void, left: string, newest: string]>([
  ['one by position', () => swiper.delete(0), 'b C d', 'd'],
  ['those after the active one', () => swiper.delete_all_from_here(), 'a b C', 'd'],
  ['those before it', () => swiper.delete_all_behind(), 'C d', 'd'],
  ['by a test', () => swiper.delete_all_with_match((page) => page.matches('[data-name=a], [data-name=d]')), 'b C', 'c'],
  ['all', () => swiper.delete_all(), '', 'd'],
  ['all, for a fresh one', () => swiper.delete_all(true, { 'data-name': 'e' }), 'E', 'e'],
])('pages are removed: %s', (_name, act, left, newest) => {
  open('a', 'b', 'c');
  swiper.new({ 'data-name': 'd', stay: true });
  act();
  expect(stack()).toBe(left);
  expect(container.attr('data-name')).toBe(newest);
});

test('a group app keeps the list of its members until that is forced away', () => {
  whitelabel = { connect: { type: 2 } };
  open('list');
  container.addClass('hotels');
  open('a');
  swiper.delete_all();
  expect(stack()).toBe('LIST');
  swiper.delete_all(false, '', true);
  expect(stack()).toBe('');
});

test('going back removes the page that was left, and only then goes on', () => {
  const done = vi.fn(() => expect(stack()).toBe('a B'));
  open('a', 'b', 'c');
  swiper.go_back(true, done);
  expect(stack()).toBe('a B c');
  vi.advanceTimersByTime(202);
  expect(done).toHaveBeenCalledTimes(1);
  mySwiper?.slidePrev(0);
  expect(stack()).toBe('A b');
  mySwiper?.slideNext(0);
  expect(stack()).toBe('a B');
});

test('a page for one visit goes when the user leaves it, not when another opens above it', () => {
  open('a', 'b');
  swiper.new({ 'data-name': 'link', 'data-delete-on-swipe-back': 1 });
  swiper.delete(0);
  open('c');
  setState.mockClear();
  mySwiper?.slidePrev(0);
  expect(stack()).toBe('b LINK c');
  mySwiper?.slidePrev(0);
  expect(stack()).toBe('B c');
  expect(setState.mock.calls).toEqual([[false], [false]]);
});

test('a reload of the library finds the slider and its pages again', () => {
  open('a');
  const slider = mySwiper;
  mySwiper = null;
  swiper.ele();
  expect(mySwiper).toBe(slider);
});
