import { afterEach, beforeEach, expect, test, vi } from 'vitest';

declare let localCache: Record<string, any>;

const { play } = vrel;
const { bars } = play.methods;
const pages = { slides: [] as HTMLElement[], activeIndex: 0, slidePrev: vi.fn(), on: vi.fn(), off: vi.fn() };
const settled = () => new Promise((done) => setTimeout(done));

beforeEach(() => {
  document.body.innerHTML =
    '<div id="slider"><div class="swiper-slide swiper-slide-active" data-category="0"></div></div>';
  Object.assign(pages, { slides: $('.swiper-slide').get(), activeIndex: 0 });
  mySwiper = pages as any;
  global_settings = {};
  whitelabel = { connect: {}, data: { settings: {} } };
  hotel = '';
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  delete globalThis.$BACK_FUNCTION;
  globalThis.loginDisableCancel = undefined;
});

const entry = (name: string) => $(`.kesto-element-bars [data-designer="bar_${name}"]`);

test('the bar shows the entries that are of use, and hides when the owner wants none', async () => {
  const bar = play.bar($('#slider')) as JQuery;
  expect([entry('back').hasClass('displayNone'), entry('checkin').hasClass('displayNone')]).toEqual([true, false]);
  expect(entry('checkin').text()).toBe('Login');
  expect(play.bar($('#slider'))).toBeUndefined();
  vrel.vue.write_entity({ g: { disable_bottom_bar: '1', mod_social_checkin: 1 } }, 'global_settings', '', 'g');
  await settled();
  expect([bar.hasClass('displayNone'), entry('checkin').hasClass('displayNone')]).toEqual([true, true]);
});

test('an entry of a plug-in that returns nothing stands in the bar once', () => {
  global_settings = { bottom_bar_sort: 'tips' };
  kesto_extend_template('mobile', 'bars', 'tips', (bar) => void bar.append('<i data-designer="bar_tips">'));
  play.bar($('#slider'));
  expect(entry('tips')).toHaveLength(1);
  delete window.$KESTO_EXTEND_TEMPLATES;
});

test.each<[when: string, state: () => void, isShown: boolean]>([
  ['nothing to leave', () => {}, false],
  ['a plug-in that leads back', () => void Object.assign(globalThis, { $BACK_FUNCTION() {} }), true],
  ['a view of another app', () => void Object.assign(whitelabel.connect, { public: true }), true],
  ['a guest who is logged in', () => void vi.spyOn(login, 'isLoggedIn').mockReturnValue(true), true],
])('with %s there is a way back: %s', (_when, prepare, isShown) => {
  prepare();
  expect(bars.back.back_condition({})).toBe(isShown);
});

test('back takes the nearest way out', () => {
  const isApp = vi.spyOn(vrel.app, 'isApp').mockReturnValue(false);
  const goBack = vi.fn();
  globalThis.$BACK_FUNCTION = goBack;
  pages.activeIndex = 1;
  const dialog = vrel.modal.new('Open');
  bars.back.click_back();
  expect(pages.slidePrev).not.toHaveBeenCalled();
  vrel.modal.close(dialog);
  bars.back.click_back();
  expect(pages.slidePrev).toHaveBeenCalledTimes(1);

  pages.activeIndex = 0;
  whitelabel.connect.public = true;
  bars.back.click_back();
  expect(goBack).toHaveBeenCalledTimes(1);
  expect(isApp).not.toHaveBeenCalled();
  bars.back.click_back();
  expect(isApp).toHaveBeenCalledExactlyOnceWith();
});

test('the mark follows what is open', () => {
  vi.useFakeTimers();
  localCache.cats = { 55: { category_opts: '{"is_link":1,"is_link_category":531}' } };
  const entries = ['bottom_bar_home', 'bottom_bar_category_55', 'profile'];
  $('#slider').append('<div class="kesto-element-bars">');
  for (const name of entries) $('.kesto-element-bars').append(`<i data-designer="bar_${name}">`);
  const marks = (category = 0) => {
    $('.swiper-slide').attr('data-category', category);
    vi.advanceTimersByTime(1500);
    return $('[aria-current]').attr('data-designer')?.slice(4);
  };
  for (const name of entries) bars._all.setActive(name);
  expect(entry('profile').is('.active[aria-current]')).toBe(true);
  expect(marks()).toBe('bottom_bar_home');
  expect(marks(531)).toBe('bottom_bar_category_55');
  expect(marks(55)).toBe('bottom_bar_home');

  const dialog = bars._all.modal('Profile', '', 'profile');
  expect(marks()).toBe('profile');
  expect(entry('bottom_bar_home').hasClass('active')).toBe(true);
  bars._all.setActive('bottom_bar_home'); // the first page came after the tap
  expect(marks()).toBe('profile');
  vrel.modal.close(dialog);
  expect($('[aria-current]').attr('data-designer')).toBe('bar_bottom_bar_home');
});

test('a second tap closes what the first one opened', () => {
  const open = vi.spyOn(vrel.app.modals, 'login').mockImplementation(() => {
    bars._all.modal('', '', 'checkin');
  });
  const other = bars._all.modal({ en: 'Profile' }, '', 'profile');
  bars.checkin.click_checkin();
  expect(other.attr('data-success')).toBe('0');
  expect(open).toHaveBeenCalledExactlyOnceWith('', true);
  bars.checkin.click_checkin();
  expect(open).toHaveBeenCalledTimes(1);
  expect($('.vrelModal:not([data-success])')).toHaveLength(0);
});

test.each<[settings: object, mustSignIn: boolean, kind: string, leavesRoom: boolean]>([
  [{}, false, 'profile', true],
  [{ disable_bottom_bar: 1 }, false, 'profile', false],
  [{}, true, 'profile', false],
  [{}, true, 'social', true],
])('with %o, a forced sign-in: %s, a dialog of the kind %s leaves room for the bar: %s', (...row) => {
  const [settings, mustSignIn, kind, leavesRoom] = row;
  Object.assign(global_settings, settings);
  globalThis.loginDisableCancel = mustSignIn;
  const dialog = bars._all.modal('Title', '', kind);
  expect(dialog.hasClass('show-social-header')).toBe(leavesRoom);
  expect(dialog.find('.vrelModal-button-close').hasClass('vHidden')).toBe(mustSignIn && kind === 'profile');
});

test('on a phone a forced sign-in is left by no tap beside it and no drag, until its close button is back', () => {
  vi.useFakeTimers();
  vi.stubGlobal('innerWidth', 390);
  const ways = (mustSignIn: boolean, isClosable = !mustSignIn) => {
    globalThis.loginDisableCancel = mustSignIn;
    const dialog = bars._all.modal('Title', '', 'profile');
    if (isClosable) dialog.find('.vrelModal-button-close').removeClass('vHidden');
    vi.advanceTimersByTime(500);
    $('.vrelModal-overlay').trigger('click');
    const found = [dialog.is('[data-swipe-v]'), dialog.is('[data-success]')];
    vrel.modal.closeAll();
    return found;
  };
  expect([ways(false), ways(true), ways(true, true)]).toEqual([
    [true, true],
    [false, false],
    [false, true],
  ]);
});
