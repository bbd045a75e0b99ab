import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MenuItem } from '.';

const { rightClick } = vrel.plugins;
const { btn } = vrel.ele;

let target: JQuery;
const rows = () =>
  $('.popover-base .kesto-btn')
    .toArray()
    .map((row) => row.textContent?.trim());
const click = (name: string) =>
  $('.popover-base .kesto-btn')
    .filter((_at, row) => row.textContent === name)
    .trigger('click');
const press = (x = 10) => target.trigger($.Event('contextmenu', { pageX: x, pageY: 10 } as object));

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(window, { innerWidth: 1000, innerHeight: 800 });
  target = $('<p>').appendTo(document.body);
});
afterEach(() => {
  vrel.plugins.popover.destroyAll();
  target.remove();
  vi.advanceTimersByTime(300);
  vi.useRealTimers();
});

test('a menu shows buttons, lines and the menus that are meant for now', () => {
  const el = () => btn('', 'More');
  rightClick.openMenu(target, [
    { type: 'title', title: 'Title' },
    { type: 'text', text: 'Text' },
    btn('', 'Edit'),
    { type: 'menu', el: el(), btns: [], condition: () => false },
    { type: 'menu', el: el(), btns: [], condition: () => 1 },
    { type: 'menu', el: el(), btns: [btn('', 'Copy')], condition: () => true },
  ]);
  expect(rows()).toEqual(['Title', 'Text', 'Edit', 'More']);
  $('.popover-base .menu').trigger('click').trigger('click');
  expect(rows()).toEqual(['Title', 'Text', 'Edit', 'More', 'Copy']);
  click('Copy');
  expect(rows()).toEqual([]);
});

test('a menu that closes takes along those that were opened from it', () => {
  const menu = (name: string, btns: MenuItem[]) => ({ type: 'menu', el: btn('', name), btns }) as const;
  rightClick.openMenu(target, [menu('A', [menu('A1', [btn('', 'deep')])]), menu('B', [btn('', 'B1')])]);
  for (const name of ['A', 'A1', 'B']) click(name);
  expect(rows()).toEqual(['A', 'B', 'B1']);
});

test('a bound menu opens again and again, where the pointer is or the element says', () => {
  const edit = vi.fn();
  rightClick.bindMenu(
    target,
    [btn('', 'Edit', edit), { type: 'menu', el: btn('', 'More'), btns: [btn('', 'Copy')] }],
    true,
  );
  const left = () => /left: (\d+)px/.exec($('style[id^=contextmenu-]').last().text())?.[1];
  target.attr('data-page-x', 120);
  press(950);
  expect(left()).toBe('120');
  rightClick.closeAll();
  press(950);
  expect(left()).toBe('795');
  $('.popover-base .menu').trigger('click');
  expect(rows()).toEqual(['Edit', 'More', 'Copy']);
  click('Edit');
  expect(edit).toHaveBeenCalledTimes(1);
});

test.each([
  ['touch', false, 1],
  ['touch', true, 1],
  ['mouse', false, 0],
])('a held %s opens a menu once; the browser tells a right click: %s', (pointerType, isTold, times) => {
  const open = vi.fn();
  rightClick.bind(target, open);
  const tell = (type: string) => target[0].dispatchEvent(new PointerEvent(type, { pointerType, bubbles: true }));
  tell('pointerdown');
  vi.advanceTimersByTime(500);
  if (isTold) tell('contextmenu');
  vi.advanceTimersByTime(500);
  expect(open).toHaveBeenCalledTimes(times);
});

test('a guard keeps a menu closed', () => {
  const beforeOpen = vi.fn();
  rightClick.bindMenu(
    target,
    () => [btn('', 'Edit')],
    true,
    null,
    null,
    () => false,
    beforeOpen,
  );
  press();
  expect([rows(), beforeOpen.mock.calls]).toEqual([[], []]);
});

test('a click beside a menu closes all menus and tells its owner', () => {
  const [onClose, onOverlayClose] = [vi.fn(), vi.fn()];
  rightClick.openMenu(target, [btn('', 'Without')]);
  rightClick.closeAll();
  expect(rows()).toEqual(['Without']);
  rightClick.openMenu($('<p>'), [btn('', 'With')], null, true, null, null, null, onClose, onOverlayClose);
  rightClick.closeAll();
  expect(rows()).toEqual([]);
  expect([onClose.mock.calls.length, onOverlayClose.mock.calls.length]).toEqual([1, 1]);
});

test('only yes is yes', () => {
  const onYes = vi.fn();
  for (const row of [0, 2, 1]) {
    rightClick.templates.are_you_sure(target, null, onYes);
    expect(rows()).toEqual(['are_you_sure', 'yes', 'no'].map((key) => label(key)));
    expect(onYes).not.toHaveBeenCalled();
    $('.popover-base .kesto-btn').eq(row).trigger('click');
  }
  expect(onYes).toHaveBeenCalledTimes(1);
});
