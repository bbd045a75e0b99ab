import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { checklist, input, location, numberKeyboard, select } = vrel.ele;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const options = (field: JQuery) =>
  field
    .find('option')
    .get()
    .map((option: any) => `${option.value}:${option.text}`);

test('choices come from a map, and foreign titles show as they are', () => {
  const onChange = vi.fn();
  const dishes = {
    soup: '<img src=x>',
    2: 'yes',
    other: { value: 'tea', title: 'Tea' },
    none: { title: null },
  };
  const block = select('dish', dishes, 'Dish', '90px', { selected: 2, localize: true, select_empty: true }, onChange);
  expect(options(block)).toEqual([':', '2:Yes', 'soup:<img src=x>', 'tea:Tea', 'none:']);
  expect(block.find('select').trigger('change').val()).toBe('2');
  expect(onChange).toHaveBeenCalledTimes(1);
});

test('choices come from the tables of languages, countries and currencies', () => {
  qk_languages = 'de,fr';
  const languages = options(select('lang', 'languages', '', '', { show_my_langs_first: true }));
  expect(languages.slice(0, 5)).toEqual(['de:German', 'fr:French', ':-', 'en:English', 'it:Italian']);
  const countries = select('country', 'countries', '', '', { empty: true, selected: 'CH' });
  expect([options(countries)[0], countries.val()]).toEqual([':Please choose', 'CH']);
  expect(options(select('money', 'currencies'))[0]).toBe('USD:USD - US Dollar (USD)');
});

test('a list is checked one by one or at once', () => {
  const [list, onChange] = [checklist(), vi.fn()];
  const days = ['mo', 'tu', 'we'].map((day) => list.new(day, day, true, '', onChange));
  const all = list.container.find('.kesto-ele-checklist-head > *');
  days[1].trigger('click');
  expect(list.collect()).toEqual(['mo', 'we']);
  all.trigger('click');
  expect([list.collect(), all.hasClass('inactive')]).toEqual([[], true]);
  all.trigger('click');
  expect([list.collect(), onChange.mock.calls.length]).toEqual([['mo', 'tu', 'we'], 6]);
});

test('"Select all" selects in a list in which nothing is', () => {
  const list = checklist();
  list.new('Monday', 'mo');
  list.container.find('.kesto-ele-checklist-head > *').trigger('click');
  expect(list.collect()).toEqual(['mo']);
});

test('the device writes its place into the field, or the block says why not', () => {
  const getCurrentPosition = vi.fn();
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } });
  const block = location('place');
  const locate = () => block.find('[role=button]').trigger('click') && getCurrentPosition.mock.lastCall;
  for (const code of [1, 2, 3]) locate()?.[1]({ code });
  expect(block.find('.alert').text()).toBe('Unknown error');
  locate()?.[0]({ coords: { latitude: 47.3769, longitude: 8.5417 } });
  expect([block.find('input').val(), block.find('.alert').length]).toEqual(['coords;47.3769;8.5417', 0]);
  vi.stubGlobal('navigator', {});
  locate();
  expect(block.find('.alert').text()).toBe('This device cannot find its location.');
});

test.each([
  ['a table', {}, '1 2 0 back 7', '127'],
  ['a table, cleared', {}, '1 clear 3', '3'],
  ['a price', { price: true }, '1 2 3', '1.23'],
  ['a price below zero', { price: true }, '1 2 3 -', '-1.23'],
  ['a price, signed twice and shortened', { price: true }, '1 2 3 - - back', '0.12'],
  ['a minus alone', { price: true }, '-', '-0.00'],
  ['a minus first', { price: true }, '- 5', '-0.05'],
  ['a minus taken back', { price: true }, '- back', '0.00'],
  ['the last digit behind a minus taken back', { price: true }, '- 5 back', '-0.00'],
  ['a price, cleared', { price: true }, '5 clear', '0.00'],
  ['a discount', { price: true, onlyMinus: true }, '5 0', '-0.50'],
])('the keyboard writes %s', (_what, settings, keys, expected) => {
  const [field, onKeyUp] = [input('amount'), vi.fn()];
  const keyboard = numberKeyboard(field, { minus: true, onKeyUp, ...settings });
  const special: Record<string, string> = { back: '[aria-label=Undo]', clear: '[aria-label=Delete]' };
  for (const key of keys.split(' ')) keyboard.find(special[key] ?? `[data-key="${key}"]`).trigger('click');
  expect(field.val()).toBe(expected);
  expect(onKeyUp).toHaveBeenLastCalledWith(expected);
});

test('the keyboard has the keys that are asked for, and a pressed one lights up', () => {
  const count = (settings: object) => numberKeyboard(input('x'), settings).children().length;
  expect([{}, { minus: true }, { trash: false }, { trash: false, emptyAfterNine: true }].map(count)).toEqual([
    12, 13, 11, 12,
  ]);
  const key = numberKeyboard(input('x'), { button_class: 'button-dark' }).children().first().trigger('click');
  expect(key.is('.button-new-yellow:not(.button-dark)')).toBe(true);
  vi.advanceTimersByTime(150);
  expect(key.is('.button-dark:not(.button-new-yellow)')).toBe(true);
});
