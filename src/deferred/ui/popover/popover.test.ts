import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { popover } = vrel.plugins;
const { btn } = vrel.ele;

let target: JQuery;
const boxes = () => $('.popover-base');
const placeRules = () => $('style[id^=contextmenu-]').text();

beforeEach(() => {
  vi.useFakeTimers();
  target = $('<button>').appendTo(document.body);
});
afterEach(() => {
  popover.destroyAll();
  target.remove();
  vi.advanceTimersByTime(5000);
  vi.useRealTimers();
});

test('`tooltipster` is its older name', () => {
  expect(vrel.plugins.tooltipster).toBe(popover);
});

test.each([
  ['<h3>Help</h3>see <a href="/faq">here</a>', '<h3>Help</h3>see <a href="/faq">here</a>'],
  ['2 < 3 & 4', '2 &lt; 3 &amp; 4'],
  ['<img src=x onerror=alert(1)>{{7*7}}', '<img src="x">{{7*7}}'],
  ['<b onclick=alert(1)>me</b>', '<b>me</b>'],
])('the hint %s', (tt, shown) => {
  const element = vrel.ele.div('', '', { tt }).appendTo(document.body);
  element.trigger('mouseenter');
  expect(boxes().find('.popover-content').html()).toBe(shown);
  expect(element.attr('title')).toBe(undefined);
  element.trigger('mouseleave');
  expect(boxes()).toHaveLength(0);
  expect(element.attr('title')).toBe(tt);
  element.remove();
});

test('a hint shows the title when it has no text of its own, and can be opened and closed by the app', () => {
  popover.tip(target.attr('title', 'Save'));
  popover.show(target);
  expect(boxes().text()).toBe('Save');
  popover.hide(target);
  expect(boxes()).toHaveLength(0);
  popover.destroy(target);
  popover.show(target);
  expect(boxes()).toHaveLength(0);
});

test('a hint may get all it needs as settings, and keeps no title that has changed meanwhile', () => {
  popover.tip(target.attr('title', '1 dish'), '', '', {
    content: 'Your basket',
    side: ['bottom', 'top'],
    theme: ['a', 'b'],
  });
  target.trigger('mouseenter');
  expect([boxes().text(), boxes().is('.a.b')]).toEqual(['Your basket', true]);
  target.attr('title', '2 dishes').trigger('mouseleave');
  expect(target.attr('title')).toBe('2 dishes');
});

test('without a target nothing opens, and nothing fails', () => {
  const { rightClick } = vrel.plugins;
  for (const nobody of [$(), undefined]) {
    popover.container(nobody, 'top', 'Added').parent().addClass('mine');
    popover.templates.fixedContainer(nobody, { pageX: 1, pageY: 1 }, true, 'Hi');
    rightClick.openMenu(nobody, [btn('', 'Go')], { pageX: 1, pageY: 1 }, true);
  }
  expect([boxes().length, $('.kesto-rightclick-overlay').length]).toEqual([0, 0]);
});

test('a list that is offered while somebody types leaves them in the field', () => {
  const field = $('<input>').appendTo(document.body).trigger('focus');
  popover.templates.buttons(field, 'bottom', [btn('', 'Soup')]);
  expect(document.activeElement).toBe(field[0]);
  field.remove();
});

test('a panel opens at once, and its close mark asks its owner first', () => {
  const closeFn = vi.fn(() => expect(boxes()).toHaveLength(1));
  const content = popover.container(target, 'bottom', '<b>Hi</b><img src=x onerror=alert(1)>', '', 300, 'mine', {
    closeFn,
  });
  expect(content.html()).toContain('<b>Hi</b><img src="x">');
  expect(boxes().attr('class')).toMatch(
    /^popover-base popover-shadow popover-max-width-250 popover-iphone-btns \w{8} mine/,
  );
  expect(target.attr('data-tt')).toBe(boxes().attr('r'));
  content.find('.plainmodal-close').trigger('click');
  expect(closeFn).toHaveBeenCalledTimes(1);
  expect(boxes()).toHaveLength(0);
  expect([target.attr('class'), target.attr('title')]).toEqual(['', 'Hi']);
  popover.destroy(target, true);
  expect(target.attr('title')).toBe('');
});

test('a panel that closes by itself waits for the pointer to leave', () => {
  const closeFn = vi.fn();
  const options = { auto_destroy: true, auto_destroy_delay: null, closeFn, clearTitleAttribute: true };
  const open = () => popover.container(target, 'top', 'Added', '', 0, '', options);
  open();
  vi.advanceTimersByTime(3999);
  boxes().trigger('mouseover');
  vi.advanceTimersByTime(9000);
  expect(boxes()).toHaveLength(1);
  boxes().trigger('mouseout');
  vi.advanceTimersByTime(3999);
  open(); // the timer of the first one must not end the second
  vi.advanceTimersByTime(3999);
  expect([boxes().length, closeFn.mock.calls.length]).toEqual([1, 0]);
  vi.advanceTimersByTime(1);
  expect([boxes().length, closeFn.mock.calls.length, target.attr('title')]).toEqual([0, 1, '']);
});

test('an overlay closes its panel, and every other overlay goes with it', () => {
  const other = $('<p>').appendTo(document.body);
  popover.container(other, '', 'other', '', 0, '', { overlay: true });
  popover.container(target, '', 'mine', '', 0, '', { overlay: true });
  expect(boxes().filter('[with-overlay="1"]')).toHaveLength(2);
  const menu = $.Event('contextmenu');
  boxes().last().prev('.kesto-rightclick-overlay').trigger(menu);
  expect(menu.isDefaultPrevented()).toBe(true);
  expect([boxes().text(), $('.kesto-rightclick-overlay').length]).toEqual(['other', 0]);
  other.remove();
});

test('a list closes after the work of its button, unless the button keeps it open', () => {
  const order: string[] = [];
  const buttons = [
    btn('keep', 'Keep', () => order.push('kept')),
    null,
    btn('', 'Go', () => order.push(`gone ${boxes().length}`)),
  ];
  for (const round of [1, 2]) {
    popover.templates.buttons(target, '', buttons, null, 0, '', () => order.push(`closed ${round}`));
    expect(boxes().find('.kesto-btn')).toHaveLength(2);
    buttons[0]?.trigger('click');
    buttons[2]?.trigger('click');
  }
  expect(order).toEqual(['kept', 'gone 1', 'closed 1', 'kept', 'gone 1', 'closed 2']);
  expect(boxes()).toHaveLength(0);
});

test.each<
  [name: string, at: { pageX?: number; pageY?: number } | null, minHeight: number, left?: number, top?: number]
>([
  ['where the pointer is', { pageX: 100, pageY: 100 }, 0, 100, 100],
  ['inside the right edge', { pageX: 900, pageY: 100 }, 0, 645, 100],
  ['above the lower edge', { pageX: 100, pageY: 700 }, 300, 100, 500],
  ['beside the target when a key opened it', {}, 300],
  ['beside the target when a key pressed a button', { pageX: 0, pageY: 0 }, 300],
  ['beside the target without an event', null, 300],
])('a panel stands %s', (_name, at, minHeight, left, top) => {
  Object.assign(window, { innerWidth: 1000, innerHeight: 800 });
  const content = popover.templates.fixedContainer(target, at, true, '<p>text</p>', null, minHeight);
  expect(content.find('.popover-btn-template').html()).toBe('<p>text</p>');
  expect(/left: (\d+)px/.exec(placeRules())?.[1]).toBe(left && String(left));
  expect(/top: (\d+)px/.exec(placeRules())?.[1]).toBe(top && String(top));
  $('.kesto-rightclick-overlay').trigger('click');
  vi.advanceTimersByTime(300);
  expect(placeRules()).toBe('');
});
