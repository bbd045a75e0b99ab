import { beforeEach, expect, test, vi } from 'vitest';

const { sidebar } = vrel;
const opened: string[] = [];
const line = (id: string, more = {}) => ({ id, title: id, click: () => void opened.push(id), ...more });
const menu = (id: string, entries: object[], more = {}) => ({ type: 'menu', id, title: id, entries, ...more });
const build = (entries: object[], group = {}, ...how: any[]) =>
  sidebar.init({ station: { title: 'Kitchen', icon: 'ion-home', entries, ...group } } as any, $('main'), ...how);

const find = (id: string) => $(`#kesto-sidebar [data-kesto-id="${id}"]`);
const press = (id: string) => (find(id).is('.top') ? find(id).children('span') : find(id)).trigger('click');
/** What shows as soon as the group is chosen. */
const shown = () => {
  const visible = $('#kesto-sidebar [data-kesto-id]').not('.displayNone, .top.displayNone *');
  return Array.from(visible, (element) => $(element).attr('data-kesto-id')).join(' ');
};
const active = () => $('.subtop.active').attr('data-kesto-id');

beforeEach(() => {
  document.body.innerHTML = '<main></main>';
  opened.length = 0;
  Object.assign(globalThis, { $sidebar_permissions: undefined });
  Object.assign(window, { innerWidth: 1280 });
  localStorage.clear();
});

test('a station starts with its home module, and has one module open at a time', () => {
  build([line('dashboard'), line('finished')]);
  const panel = $('.kesto-sidebar-right-inner-container');
  expect([panel.hasClass('displayNone'), $('#kesto-sidebar').parent().is('main')]).toEqual([true, true]);
  sidebar.click('dashboard');
  expect([panel.hasClass('displayNone'), $('#kesto-sidebar').hasClass('sidebar-expanded')]).toEqual([false, true]);
  press('finished');
  expect([opened.join(), active(), $('.subtop.active').length]).toEqual(['dashboard,finished', 'finished', 1]);
  sidebar.click('dashboard', '', false, '', '', true);
  expect([opened.length, active()]).toEqual([3, 'finished']);
  sidebar.click('nowhere');
  expect(opened).toHaveLength(3);
});

test('menus open and close, and one that holds a single line leads there', () => {
  build([menu('a', [line('a1'), line('a2')]), menu('b', [line('b1')]), menu('c', [line('c1')], { showAlways: true })]);
  expect([shown(), opened.join()]).toEqual(['a a1 a2 b c c1', 'c1']);
  press('a');
  press('b');
  press('c');
  expect([shown(), opened.join()]).toEqual(['a b b1 c c1', 'c1,b1']);
  press('b');
  sidebar.click('b1');
  expect([shown(), opened.join()]).toEqual(['a b b1 c c1', 'c1,b1,b1']);
});

test('lines deep inside open what lies around them', () => {
  build([line('x'), menu('a', [menu('b', [line('b1'), line('b2')]), line('a1')])]);
  press('a');
  expect(shown()).toBe('x a');
  sidebar.click('x', 'b2');
  expect([shown(), opened.join()]).toEqual(['x a b b1 b2 a1', 'x,b2']);
});

test('open menus are remembered on the device, also when the menu is drawn anew', () => {
  const entries = [menu('a', [line('a1')]), menu('b', [line('b1')])];
  build(entries, {}, false, true);
  press('b');
  build(entries, {}, false, true);
  expect([shown(), opened.length]).toEqual(['a a1 b b1', 0]);
  press('a');
  expect(vrel.storage.get('localUser.sidebarRemember')).toBe('{"b":true}');
});

test.each<[string, unknown, string]>([
  ['a list', ['x', 'a', 'a1'], 'x a a1'],
  ['a record', { sidebar: { 0: 'a2' } }, 'a a2'],
  ['nothing', { sidebar: [] }, ''],
])('only permitted entries are drawn: %s', (_name, permissions, expected) => {
  Object.assign(globalThis, { $sidebar_permissions: permissions });
  build([line('x'), menu('a', [line('a1'), line('a2')], { showAlways: true })]);
  expect([shown(), $('.group-top').length]).toEqual([expected, expected ? 1 : 0]);
});

test('groups can be sorted, kept empty, and filled anew', () => {
  build([line('c'), { type: 'title', title: 'T' }, line('a'), line('B')], { sort: true });
  const panel = $('.kesto-sidebar-right-inner-container');
  expect([shown(), panel.hasClass('displayNone')]).toEqual(['a B c', true]);
  $('.group-top').trigger('click');
  expect(panel.hasClass('displayNone')).toBe(false);
  $('.group-top').trigger('click');
  expect($('#kesto-sidebar').hasClass('sidebar-expanded')).toBe(false);
  panel.trigger('refresh');
  expect($('.subtop')).toHaveLength(3);
  build([], { keepIfEmpty: true, onEmpty: { en: 'Nothing yet' } });
  expect($('.kesto-sidebar-right-container').text()).toBe('Nothing yet');
});

test('a narrow group chooses its first line and stays narrow', () => {
  build([line('a'), line('b')], { neverExpand: true });
  $('.group-top').trigger('click');
  expect([active(), $('.kesto-sidebar-right-inner-container.displayNone, .group-top.active').length]).toEqual(['a', 2]);
});

test('the children of an entry can be swapped for others and back', () => {
  build([menu('a', [line('a1')], { showAlways: true })]);
  sidebar.init([line('new')] as any, null, false, false, 'a');
  expect(shown()).toBe('a new');
  sidebar.init(null, null, false, false, '', 'a');
  expect(shown()).toBe('a a1');
});

test('a line that code chooses in nested menus is opened once', () => {
  const open = vi.fn();
  const menu = (id: string, entries: object[]) => ({ type: 'menu', id, title: id, entries });
  build([menu('first', [line('z')]), menu('outer', [menu('inner', [line('a', { click: open })])])]);
  sidebar.click('a');
  expect(open).toHaveBeenCalledTimes(1);
});

test('a module gets the parameters of the click that opened it, and no others', () => {
  const seen: unknown[] = [];
  build([line('a', { click: () => seen.push(globalThis.$SidebarParameters) }), line('b', { click: 'crm.open' })]);
  sidebar.click('a', '', false, '', { id: 7 });
  press('a');
  expect(seen).toEqual([{ id: 7 }, undefined]);
  const open = vi.fn();
  kesto_register_function('crm', 'open', open);
  press('b');
  expect(open).toHaveBeenCalledTimes(1);
});

test('the back button returns to the selection before, and first closes a dialog', () => {
  build([line('7', { title: 'Open orders' }), line('8')], {}, true);
  press('7');
  expect(location.hash).toBe('#Open/7');
  press('8');
  const back = (state: object | null) => window.dispatchEvent(new PopStateEvent('popstate', { state }));
  vrel.modal.new('Dialog', '', true);
  back({ instanceId: '7' });
  expect([$('.vrelModal').length, active()]).toEqual([0, '8']);
  const entries = history.length;
  back({ instanceId: '7' });
  back(null);
  expect([active(), history.length]).toEqual(['7', entries]);
});

test('the menu opens and closes beside the dashboard and on phones', () => {
  build([line('a')]);
  const { body } = document;
  sidebar.desktopOpen();
  sidebar.desktopOpen();
  $('div.station-sidebar-show').first().trigger('click');
  expect([body.className, $('div.station-sidebar-show').length]).toEqual(['', 0]);
  sidebar.open();
  expect(body.className).toBe('sidebar-open');
  press('a');
  expect(body.className).toBe('');
  sidebar.hide();
  $('#kesto-sidebar').trigger('animationend');
  sidebar.show();
  $('#kesto-sidebar').trigger('animationend');
  expect($('#kesto-sidebar').attr('class')?.trim()).toMatch(/show$/);
});

test('the drawer gives the focus back when it closes, and takes none while it is closed', () => {
  const [opener, field] = $('<button></button><input>').appendTo(document.body).get();
  build([line('dashboard')]);
  opener.focus();
  sidebar.desktopOpen();
  field.focus();
  sidebar.desktopClose();
  expect(document.activeElement).toBe(opener);
  field.focus();
  sidebar.desktopClose();
  expect(document.activeElement).toBe(field);
});

test('a module that fails to open leaves its parameters to no other', () => {
  const read = vi.fn();
  const fails = {
    click: () => {
      throw new Error('No such room');
    },
  };
  build([line('a', fails), line('b', { click: () => read(globalThis.$SidebarParameters) })]);
  expect(() => sidebar.click('a', '', false, '', { room: 7 })).toThrow('No such room');
  press('b');
  expect(read.mock.lastCall).toEqual([undefined]);
});

test('after a way back to an entry that has gone, the next choice can be taken back too', () => {
  build([line('a'), line('b')], {}, true);
  press('a');
  history.replaceState({ instanceId: 'gone' }, '');
  window.dispatchEvent(new PopStateEvent('popstate', { state: { instanceId: 'gone' } }));
  press('b');
  expect(history.state.instanceId).toBe('b');
});
