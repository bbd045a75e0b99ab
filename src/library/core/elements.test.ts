import { afterEach, expect, test, vi } from 'vitest';

const { sort, getCursorPosition, object, language, scale } = vrel.helpers;

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([
  ['as numbers', [], '1 2 10'],
  ['downwards', [true], '10 2 1'],
  ['as text', [false, true], '1 10 2'],
])('elements are sorted %s', (_how, flags, expected) => {
  const list = $('<ul><li n="10">10 </li><li n="1">1 </li><li n="2">2 </li></ul>');
  expect(sort(list, 'li', 'n', ...flags)).toBe(list);
  expect(list.text().trim()).toBe(expected);
});

test('the cursor counts only in the field that the user is in', () => {
  const field = $('<input value="soup">').appendTo(document.body) as JQuery<HTMLInputElement>;
  field[0].setSelectionRange(1, 3);
  expect(getCursorPosition(field)).toBe(-1);
  field[0].focus();
  expect(getCursorPosition(field)).toEqual({ start: 1, end: 3 });
});

test('a listed object shows its values as they are', () => {
  const list = object.out({ name: '<img src=x>', more: { none: null } });
  expect(list.text()).toBe('name<img src=x>morenonenull');
});

test('the languages of the app', () => {
  qk_languages = 'de,en,fr';
  qk_disabledLangs = ['fr'];
  expect(language.getMyLanguages()).toEqual(['de', 'en']);
  expect(language.getMyLanguages(false, true)).toEqual(['de', 'en', 'fr']);
  expect(language.getMyLanguages(true)).toEqual({ de: 'German', en: 'English' });
});

test('a page keeps the width that it was designed for', () => {
  vi.useFakeTimers();
  const play = { getCurrentDesignSize: () => (innerWidth > 1024 ? '1024' : '479'), designScale: { 479: 375 } };
  Object.assign(vrel, { play });
  vi.stubGlobal('innerWidth', 1200);
  expect(scale('#page')).toEqual({ scale: 1, scaleString: '' });
  expect(vi.getTimerCount()).toBe(0);

  vi.stubGlobal('innerWidth', 300);
  const { scale: factor, scaleString } = scale('#page');
  expect(factor).toBe(0.8);
  const page = $('<div id="page">').attr({ style: scaleString, 'data-s': factor }).appendTo(document.body);
  vi.stubGlobal('innerWidth', 750);
  vi.advanceTimersByTime(1500);
  expect([page.css('transform'), page.css('width'), page.attr('data-s')]).toEqual(['scale(2)', '375px', '2']);
  page.remove();
  vi.advanceTimersByTime(1500);
  expect(vi.getTimerCount()).toBe(0);
});
