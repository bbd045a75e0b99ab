import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { alert, animatedCircle, badge, box, boxElement, collapsible, noResults } = vrel.ele;
const { progressBar, progressBarAuto, row } = vrel.ele;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
});

const classesOf = (element: JQuery): string => element.attr('class') ?? '';

test('a tile shows its title in the language of the app, and hands itself to its click', () => {
  const onClick = vi.fn();
  const tile = box(
    'kesto-icon-settings',
    { en: 'Settings', de: 'Einstellungen' },
    '',
    onClick,
    0,
    0,
    { tt: 'Open' },
    1,
  );
  expect(tile.is('.kesto-ele-box.thin:not(.sort)[title=Open]')).toBe(true);
  expect([tile.find('strong').text(), classesOf(tile.find('i'))]).toEqual([
    'Settings',
    'kesto-icon kesto-icon-settings',
  ]);
  tile.trigger('click');
  expect(onClick).toHaveBeenCalledWith(tile);

  const bare = box('/logo.png', false, '', null, true);
  expect(bare.find('strong, i')).toHaveLength(0);
  expect(bare.find('img[src="/logo.png"], .no-text')).toHaveLength(2);
});

test('a short text may stand in for the icon of a tile', () => {
  expect(boxElement('', 'Table', '12').children().first().is('.kesto-ele-box-element-text-as-icon')).toBe(true);
  expect(boxElement('', 'Table').children()).toHaveLength(1);
  expect(classesOf(boxElement('kesto-cicon-bed').find('i'))).toBe('kesto-cicon kesto-cicon-bed');
});

test('a message closes when it may, and a line is pressed as a whole only without buttons', () => {
  const list = $('<div>').append(alert('alert-info', 'Hello', 'ion-flag', false, true));
  expect(list.find('.col-md-10').text()).toBe('Hello');
  list.find('.tright').trigger('click');
  expect(list.children()).toHaveLength(0);

  const onClick = vi.fn();
  const line = row('Soup', '', '', onClick).trigger('click');
  expect(onClick).toHaveBeenCalledWith(line);
  expect(line.children('.col-md-12')).toHaveLength(1);
  const withButton = row('Soup', badge(), '', onClick).trigger('click');
  expect([onClick.mock.calls.length, classesOf(withButton.children().last())]).toEqual([
    1,
    'kesto-ele-row-btns col-md-3 col-xs-3 p-5',
  ]);
  noResults(onClick).trigger('click');
  expect(onClick).toHaveBeenCalledTimes(2);
});

test('a section tells when it opens and closes, not how it starts', () => {
  const [onOpen, onClose] = [vi.fn(), vi.fn()];
  const { ele, container } = collapsible('Hours', true, onOpen, onClose);
  const head = ele.children().first();
  expect(container.hasClass('active')).toBe(true);
  head.trigger('click');
  expect([onOpen.mock.calls.length, onClose.mock.calls.length, head.attr('aria-expanded')]).toEqual([0, 1, 'false']);
  head.trigger('click');
  expect([onOpen.mock.calls.length, container.hasClass('active')]).toEqual([1, true]);
});

test.each([
  [0, 'button-red', 'alert-kesto-2'],
  [25, 'button-yellow', 'alert-kesto-2'],
  [50, 'button-new-blue', 'button-new-blue'],
  [99, 'button-stripe', 'button-yellow'],
  [99.5, 'alert-kesto-2', 'button-red'],
])('progress of %d%% has its colour', (percent, normal, reversed) => {
  const classes = [false, true].map((isReversed) =>
    classesOf($(progressBar(percent, '', false, false, true, isReversed)).children()),
  );
  expect(classes).toEqual([`progress-bar ${normal}`, `progress-bar ${reversed}`]);
});

test('a bar never outgrows its place, shows odd values as they are, and can run by itself', () => {
  const full = $(progressBar(120)).children();
  expect([full[0].style.width, full.text()]).toEqual(['100%', '120%']);
  const foreign = $(progressBar('<img src=x>', '', false, false, true));
  expect([foreign.find('img').length, foreign.text()]).toEqual([0, '<img src=x>%']);
  const bar = progressBarAuto();
  vi.advanceTimersByTime(2000);
  expect([bar.text(), classesOf(bar.children())]).toEqual(['100%', 'progress-bar button-green']);
});

test('circles lean until they have left the page', () => {
  const [first, second] = animatedCircle(100);
  expect([first[0].style.width, second[0].style.width]).toEqual(['100px', '120px']);
  first.appendTo(document.body);
  vi.advanceTimersByTime(25_200);
  expect(first[0].style.getPropertyValue('--lean')).toMatch(/^skew\(-?\d+deg, -?\d+deg\)$/);
  first.remove();
  vi.advanceTimersByTime(25_000);
  expect(vi.getTimerCount()).toBe(0);
});
