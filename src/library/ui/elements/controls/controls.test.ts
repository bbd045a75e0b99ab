import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { checkbox, div, input, search, textarea } = vrel.ele;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('fields report each key and each change', () => {
  const onChange = vi.fn();
  const field = input('room', '', 12, { maxlength: 3 }, onChange, 'wide');
  expect(field.is('input.wide.kesto-click-fixer[name=room][type=text][value=12][maxlength=3]')).toBe(true);
  field.val('14').trigger('keyup').trigger('change');
  expect(onChange.mock.calls.map(([value, element]) => [value, element])).toEqual(Array(2).fill(['14', field]));

  const onKey = vi.fn();
  const area = textarea('note', 'a\nb', onKey, false, true, true);
  vi.advanceTimersByTime(200);
  expect(onKey).toHaveBeenCalledWith('a<br>b', area, expect.anything());
  expect(area[0].style.getPropertyPriority('height')).toBe('important');
  area.val('pasted').trigger('input');
  expect(onKey).toHaveBeenLastCalledWith('pasted', area, expect.anything());
});

test('boxes tell when they are ticked, and can be read together', () => {
  const onClick = vi.fn();
  const boxes = ['a', 'b', 'c'].map((id) => checkbox(id, id, id !== 'b', '', onClick));
  const block = div('', boxes).appendTo(document.body);
  for (const box of block.find('input')) box.setAttribute('value', box.id);
  expect(checkbox('', '', false, '', null, block)).toEqual(['a', 'c']);
  const [first] = block.find('input').trigger('click');
  expect(onClick.mock.calls).toEqual([[false], [true], [false]]);
  expect(checkbox('', '', false, '', null, first)).toBe(false);
});

/** Typed or pasted. */
const type = (box: JQuery, text: string) => box.find('input').val(text).trigger('input');
const shown = (list: JQuery) => list.children('p:not(.displayNone)').text();

function menuWith(...args: any[]) {
  const box = search(null, 'p', ...args);
  return [box, div('', [box, '<p>Fish soup </p>', '<p data-value="soup-2">Broth </p>', '<p>Tea </p>'])] as const;
}

test('typing filters a list once, when it pauses, and a cross brings everything back', () => {
  const [onCleared, onSearched] = [vi.fn(), vi.fn()];
  const [box, list] = menuWith('', false, null, onCleared, onSearched);
  type(box, 'S');
  vi.advanceTimersByTime(499);
  type(box, 'SOUP');
  vi.advanceTimersByTime(500);
  expect([shown(list), onSearched.mock.calls.length]).toEqual(['Fish soup Broth ', 1]);
  expect(box.is('.kesto-searching')).toBe(true);
  box.find('.kesto-search-restore').trigger('click');
  vi.advanceTimersByTime(500);
  expect([shown(list), list.find('.search-match, .kesto-searching, .kesto-search-restore').length]).toEqual([
    'Fish soup Broth Tea ',
    0,
  ]);
  expect(onCleared).toHaveBeenCalledTimes(1);
});

test('a search box remembers its text', () => {
  const [box] = menuWith('menu', true);
  type(box, 'Tea');
  vi.advanceTimersByTime(500);
  const [, list] = menuWith('menu', true);
  vi.advanceTimersByTime(700);
  expect(shown(list)).toBe('Tea ');
});

test('a search may look elsewhere, spare items, or be done by the caller', () => {
  const item = div('', '<p title="Hot">Tea</p><p data-value="hot">Soup</p><p class="head">Menu</p>');
  const find = (...rest: any[]) => {
    const box = search(item, 'p', '', false, ...rest);
    type(box, 'hot');
    vi.advanceTimersByTime(500);
    return shown(item);
  };
  const own = vi.fn();
  const isItem = (entry: JQuery) => !entry.hasClass('head');
  const none = Array(5).fill(null);
  expect(find(isItem, ...none, null, false, 'title', { disable_search_by_key: true })).toBe('TeaMenu');
  expect(find(null, ...none, own)).toBe('TeaMenu');
  expect(own).toHaveBeenCalledWith('hot');
});
