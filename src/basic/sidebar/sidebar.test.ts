import { readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const texts = () => Array.from($('#sidebar-options > .menu-opt'), (entry) => entry.textContent?.trim());
const entry = (text: string) => $('#menu .menu-opt').filter((_index, element) => !!element.textContent?.includes(text));
const confirm = () => $('.popup-classic .btns a').last().trigger('click');
const settled = () => vi.advanceTimersByTime(2000);

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = readFileSync('www/body.html', 'utf8');
  vi.spyOn(login, 'isLoggedIn').mockReturnValue(false);
  app.station_enabled = false;
  localStorage.clear();
  history.replaceState(null, '', '/');
  sidebar.clear();
  sidebar.set();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('the menu shows what the guest can do, and is built anew only after it was cleared', () => {
  expect(texts()).toEqual(['Change language', 'Privacy policy', 'Build 81413']);
  vi.mocked(login.isLoggedIn).mockReturnValue(true);
  vrel.cookie.set('localUser.bundle', 'bakery');
  sidebar.set();
  expect(texts()).toHaveLength(3);
  sidebar.clear();
  sidebar.set();
  expect(texts()).toEqual(['Change language', 'Privacy policy', 'Back to Kestova', 'Logout', 'Build 81413']);
  app.station_enabled = true;
  app.init['sidebar-set'] = false;
  $('#sidebar-options').empty();
  sidebar.set();
  expect(texts()).toEqual(['Logout', 'Build 81413']);
  expect($('#sidebar-closer')).toHaveLength(1);
});

test("the menu keeps the app's name and icon while a view of another app is visited", () => {
  const head = () => [$('#header_logo img').attr('src'), $('#header_logo').text()];
  const draw = (connect: object) => {
    whitelabel = { connect };
    sidebar.clear();
    sidebar.set();
    return head();
  };
  $('<link rel="icon">').appendTo(document.head);
  draw({ qk_app_icon: '/town.svg', qk_app_name: 'Old Town' });
  vrel.whitelabel.setConfig();
  expect([head(), draw({ uid: 'bakery', public: true })]).toEqual(Array(2).fill(['/town.svg', 'Old Town']));
});

test('it opens and closes, and drops clicks while it moves', () => {
  const isOpen = () => !$('#menu').hasClass('hidden');
  sidebar.close();
  expect(isOpen()).toBe(false);
  sidebar.open();
  sidebar.close();
  settled();
  expect(isOpen()).toBe(true);
  sidebar.open();
  expect($('#menu').hasClass('animated')).toBe(false);
  for (const way of ['#sidebar-closer', '.kesto-menu-veil']) {
    sidebar.open();
    settled();
    $(way).trigger('click');
    $('#menu').trigger('animationend');
    expect([isOpen(), $('#menu').hasClass('animated'), $('.kesto-menu-veil').length]).toEqual([false, false, 0]);
  }
});

test('where it stands beside the pages for good, it neither opens nor stays open over them', () => {
  const isCovering = () => [$('#slider').prop('inert'), $('.kesto-menu-veil').length, $('#menu-icon').hasClass('open')];
  const turn = (isWide: boolean) => {
    $('#sidebar-closer').css('display', isWide ? 'none' : '');
    $(window).trigger('resize');
  };
  $('<div id="slider">').appendTo(document.body);
  for (const isMoving of [false, true]) {
    sidebar.open();
    expect(isCovering()).toEqual([true, 1, true]);
    if (!isMoving) settled();
    turn(true);
    settled();
    expect(isCovering()).toEqual([false, 0, false]);
    sidebar.open();
    expect(isCovering()).toEqual([false, 0, false]);
    turn(false);
  }
});

test('plug-ins add entries and sections', () => {
  const chosen = vi.fn();
  const added = sidebar.new('saved', 'ion-star', true, chosen);
  sidebar.newEntry('More: <div class="menu-opt">Last</div>', 'options');
  expect([texts()[0], texts()[4]]).toEqual(['Saved', 'Last']);
  sidebar.open();
  settled();
  added[0].dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  expect(chosen).toHaveBeenCalledWith(added);
  expect($('#menu-icon').hasClass('open')).toBe(false);

  sidebar.newFullMenu([$('<p>')], 'tours');
  expect($('#tours').hasClass('hidden')).toBe(false);
  sidebar.newOption('Boats', 'boats');
  sidebar.newFullMenu([$('<p>')], 'boats');
  expect($('#boats').hasClass('hidden')).toBe(true);
  entry('Boats').trigger('click');
  expect($('#boats').hasClass('hidden')).toBe(false);
  sidebar.newFullMenu([$('<p>')], 'kept', false, true);
  sidebar.newOption('Tours', 'tours', true);
  expect([$('#tours').hasClass('hidden'), entry('Tours').find('i').attr('class')]).toEqual([false, 'ion-chevron-down']);
  entry('Tours').trigger('click');
  expect([$('#tours').hasClass('hidden'), entry('Tours').find('i').attr('class')]).toEqual([true, 'ion-chevron-up']);
  sidebar.clear();
  expect($('#menu p').parent().attr('id')).toBe('kept');
});

test('a logout is asked for, and keeps the address', () => {
  const logout = vi.spyOn(login, 'logout').mockReturnValue();
  vi.mocked(login.isLoggedIn).mockReturnValue(true);
  sidebar.clear();
  sidebar.set();
  entry('Logout').trigger('click');
  expect(logout).not.toHaveBeenCalled();
  confirm();
  expect(logout).toHaveBeenCalledWith(false, true, true);
});

test('the way back ends the switch to another app, also when the sign-out fails', () => {
  const logout = vi.spyOn(login, 'logout').mockReturnValue();
  vrel.firebase = { auth: { logout: (_done: unknown, failed: () => void) => failed() } } as any;
  for (const key of ['localUser.bundle', 'localUser.qk_register_domain']) vrel.cookie.set(key, 'x');
  sidebar.clear();
  sidebar.set();
  entry('Back to').trigger('click');
  confirm();
  expect([vrel.cookie.get('localUser.bundle'), vrel.cookie.get('localUser.qk_register_domain')]).toEqual(['', '']);
  expect(logout).toHaveBeenCalledWith();
});

test('the policy belongs to the running app', () => {
  const open = vi.spyOn(window as any, 'external', 'get').mockReturnValue(vi.fn() as any);
  entry('Privacy').trigger('click');
  expect(open.mock.results[0].value).toHaveBeenCalledWith(
    expect.stringMatching(/\/kesto-get\?dom=demo&action=document&document=privacy_policy&lang=en$/),
  );
});

test('the build dialog tells of the device, and sixteen taps open the experimental mode', () => {
  vrel.beta = vi.fn();
  device.model = '<b>Phone</b>';
  entry('Build').trigger('click');
  const area = $('.vrelModal-wrap');
  expect(area.text()).toContain(`MODEL<b>Phone</b>VERSION8.1.413BROWSER${navigator.userAgent}`);
  const tap = (times: number) => {
    for (let tap = 0; tap < times; tap++) area.trigger('click');
    return vi.mocked(vrel.beta).mock.calls.length;
  };
  expect([tap(15), tap(1), tap(15), tap(1)]).toEqual([0, 1, 1, 2]);
});
