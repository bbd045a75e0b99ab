import { expect, test } from 'vitest';

const { sort, getCursorPosition, object, language } = vrel.helpers;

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
  qk_languages = 'de, en, fr';
  for (const disabled of [['fr'], 'it, fr']) {
    qk_disabledLangs = disabled;
    expect(language.getMyLanguages()).toEqual(['de', 'en']);
  }
  expect(language.getMyLanguages(false, true)).toEqual(['de', 'en', 'fr']);
  expect(language.getMyLanguages(true)).toEqual({ de: 'German', en: 'English' });
});
