import { expect, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

function listOf(column: object, stored?: unknown) {
  const values = { a: 'Soup', b: 'Fish', c: 'Cake' };
  const made = formOf({ dishes: { type: 'list', values, ...column } }, { data: { dishes: stored } });
  const entries = () => made.block('dishes').find('.kesto-nav');
  const tap = (value: string) => entries().filter(`[data-value="${value}"]`).trigger('click');
  return { ...made, entries, tap };
}

test.each<[object, unknown, string, string]>([
  [{}, '', 'ca', 'a,c'],
  [{ max: '1' }, 'a', 'b', 'b'],
  [{ max: 2 }, 'a,b', 'c', 'a,b'],
  [{ max: 2 }, 'a,b', 'ac', 'b,c'],
  [{ delimiter: ';' }, 'b;gone;a', 'b', 'gone;a'],
  [{}, 'x,a', 'bx', 'a,b'],
  [{ max: 1 }, 'x', 'b', 'b'],
  [{ selected_top: 1 }, 'c', 'a', 'c,a'],
  [{ values: ['None', 'One'] }, 0, '', '0'],
])('%j with %j, tapped at "%s", gives "%s"', (column, stored, taps, dishes) => {
  const { tap, values } = listOf(column, stored);
  for (const value of taps) tap(value);
  expect(values()).toEqual({ dishes });
});

test('too few are refused, but never more are asked for than there are', () => {
  const { form, values, errors } = listOf({ min: 5 }, 'a');
  expect([values(), errors()]).toEqual([undefined, ['Please choose at least 3']]);
  form.form_setValue('dishes', 'c,b,a');
  expect([errors(), values()]).toEqual([[], { dishes: 'a,b,c' }]);
});

test.each([
  [0, ['Hot', 'Tea', 'x']],
  [1, ['<b>Hot</b>', 'Tea', 'x']],
])('entries show words, translations and the values of records (markup: %i)', (skipStripHtml, shown) => {
  const values = { a: '<b onclick="go()">Hot</b>', b: { en: 'Tea', de: 'Tee' }, c: { value: 'x', title: 'Unused' } };
  const { entries } = listOf({ values, skipStripHtml });
  expect(Array.from(entries().children('div'), (words) => words.innerHTML)).toEqual(shown);
});

test('what is not chosen can be put away, and brought back', () => {
  const { block, entries } = listOf({ hide_unselected: 1 }, 'b');
  const press = () => block('dishes').find('.kesto-btn').trigger('click') && entries().not('[hidden]').text();
  expect([press(), press()]).toEqual(['Fish', 'SoupFishCake']);
});
