import { beforeEach, expect, test, vi } from 'vitest';

const { play } = vrel;
const pages = { slides: [] as HTMLElement[], activeIndex: 0, slidePrev: vi.fn(), on: vi.fn(), off: vi.fn() };
const settled = () => new Promise((done) => setTimeout(done));

beforeEach(() => {
  document.body.innerHTML = '<div class="menu-trigger"></div><div id="slider"></div>';
  const page = '<div class="swiper-slide swiper-slide-active" data-offer-parent="0" data-offer="5" data-category="51">';
  Object.assign(pages, { slides: $(page).append('<div id="content">').appendTo('#slider').get(), activeIndex: 0 });
  mySwiper = pages as any;
  global_settings = { mobile_color: 'rgb(1, 2, 3)' };
  for (const name of ['$KESTO_EXTEND_TEMPLATES', '$KESTO_EXTEND_TEMPLATES_CONDITION'] as const) delete window[name];
  vi.restoreAllMocks();
});

const add = (name: string, condition?: () => boolean) =>
  kesto_extend_template(
    'mobile',
    'headers',
    name,
    (element: JQuery) => element.append(`<b>${name}</b>`),
    '',
    condition,
  );
const entries = (header?: JQuery) =>
  header
    ?.children('b')
    .get()
    .map((entry) => entry.textContent)
    .join();

test.each([
  ['profile,orders', 'back,profile,orders,extra'],
  ['profile, orders,unknown', 'back,profile,extra,orders'],
  ['', 'back,orders,profile,extra'],
])('sorted as "%s", the entries are %s', (top_bar_sort, expected) => {
  Object.assign(global_settings, { top_bar_sort });
  for (const name of ['extra', 'orders', 'profile', 'back']) add(name);
  add('hidden', () => false);
  expect(entries(play.header($('#slider')))).toBe(expected);
  expect(play.header($('#slider'))).toBeUndefined();
});

test('an entry that fails costs nobody the header', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  kesto_extend_template('mobile', 'headers', 'orders', () => {
    throw new Error('no');
  });
  add('profile');
  expect(entries(play.header())).toBe('profile');
  expect(warn).toHaveBeenCalledTimes(1);
});

test('it tells which page is open, and leads back', async () => {
  document.documentElement.classList.add('IOS-IPHONE-X');
  const header = play.header($('#slider')) as JQuery;
  document.documentElement.classList.remove('IOS-IPHONE-X');
  expect(header.attr('data-id')).toBe('0-5-51');
  expect(header.attr('data-designer-state')).toBe('default iphonex');
  expect(header.css('background-color')).toBe('rgb(1, 2, 3)');
  expect(vrel.header.active_header?.[0]).toBe(header[0]);
  expect($('.menu-trigger').hasClass('hidden')).toBe(true);
  const back = header.find('[data-designer="back_container"]');
  expect(back.hasClass('hidden')).toBe(true);

  pages.activeIndex = 1;
  const [, pageChanged] = pages.on.mock.lastCall as [string, () => void];
  pageChanged();
  await settled();
  expect(back.hasClass('hidden')).toBe(false);
  back[0].click();
  expect(pages.slidePrev).toHaveBeenCalledTimes(1);
});

test('the page begins below the header, however high that is', () => {
  vi.useFakeTimers();
  const height = vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(61);
  const header = play.header($('#slider'));
  const top = () => {
    vi.advanceTimersByTime(200);
    return $('#content').css('margin-top');
  };
  expect(top()).toBe('60px');
  height.mockReturnValue(0);
  expect(top()).toBe('0px');
  header?.remove();
  expect(top()).toBe('15px');
  $('#content').addClass('splashed').css('margin-top', 0);
  expect(top()).toBe('0px');
  vi.useRealTimers();
});

test('its menu offers the entries of the bar that this guest may see', () => {
  $('<div class="kesto-element-bars">')
    .appendTo(document.body)
    .append(
      '<div class="kesto-element-bars-entry" data-designer="bar_orders"><span>Orders</span></div>',
      '<div class="kesto-element-bars-entry displayNone"><span>Login</span></div>',
      '<div class="kesto-element-bars-entry requiresAuth"><span>Members</span></div>',
    );
  const menu = vi.spyOn(vrel.plugins.popover, 'container').mockReturnValue($('<div>'));
  play.header()?.find('[data-designer="profile_container"]')[0].click();
  expect($(menu.mock.lastCall?.[2] as any).text()).toBe('Orders');
});
