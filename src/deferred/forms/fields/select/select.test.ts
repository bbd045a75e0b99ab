/*
 * Checks the `select` field in forms made by `formOf`: what a column offers, what the form
 * collects for a given record, and whom a change reaches. `selectOf` makes a form with one column
 * `a`, and its `entries` reads the options anew at each call, so entries added later show up too.
 */
import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';
import type { Column, Values } from '../../definition';

const SIZES = { s: 'Small', m: 'Medium' };

function selectOf(column: Column, data?: Values) {
  const made = formOf({ a: { type: 'select', values: SIZES, ...column } }, { data });
  const list = made.block('a').find('select');
  return { ...made, list, entries: () => Array.from(list[0].options, ({ value, text }) => `${value}=${text}`) };
}

// Keys like `2` come first because JavaScript lists integer keys ahead of others; `sort` gives
// another order and drops keys that don't exist. An entry without `value` stores its key, here the
// index 2. The empty choice stays on top of sorted entries.
test.each<[Column, string[]]>([
  [{ values: { b: 'B', 2: 'Two', a: 'A' } }, ['2=Two', 'b=B', 'a=A']],
  [{ values: { b: 'B', 2: 'Two', a: 'A' }, sort: ['a', 'gone', 2] }, ['a=A', '2=Two']],
  [{ values: ['beta', 'Gamma', 'alpha'], select_sort: 1, allowEmpty: 1 }, ['=', '2=alpha', '0=beta', '1=Gamma']],
  [{ values: [{ value: 0, title: 'save' }, { value: 'x' }, { en: 'Soup' }] }, ['0=Save', 'x=x', '2=Soup']],
  [{ values: { '"': '<b>Fish</b> &amp; Chips' } }, ['"=Fish & Chips']],
  [{ values: 'countries', sort: ['CH'] }, ['CH=Switzerland']],
  [{ values: 'eval: ({ [column.col]: form.title })' }, ['a=Booking']],
  [{ sort: [] }, ['s=Small', 'm=Medium']],
  [{ values: () => SIZES }, ['s=Small', 'm=Medium']],
  [{ values: 'no such source' }, []],
])('%j offers %j', (column, entries) => {
  expect(selectOf(column).entries()).toEqual(entries);
});

// A stored empty string beats the default, but without an empty choice the list falls back to its
// first entry. The unknown `xl` is kept as an extra entry, while the unknown 0 selects nothing and
// gives null. A disabled entry still counts as chosen.
test.each<[Column, Values | undefined, string | null]>([
  [{}, undefined, 's'],
  [{ allowEmpty: 1 }, undefined, ''],
  [{ defaultValue: 'eval: "m"' }, {}, 'm'],
  [{ defaultValue: 'm', allowEmpty: 1 }, { a: '' }, ''],
  [{}, { a: '' }, 's'],
  [{ values: { '-1': 'Less', 0: 'None' }, sort: [-1, 0] }, { a: 0 }, '0'],
  [{}, { a: 'xl' }, 'xl'],
  [{ allowEmpty: 1 }, { a: 'xl' }, 'xl'],
  [{}, { a: 0 }, null],
  [{ create_new: 1 }, { a: 'xl' }, 'xl'],
  [{ values: [{ value: 's' }, { value: 'm', disabled: true }] }, { a: 'm' }, 'm'],
])('%j with the record %j gives %j', (column, data, value) => {
  expect(selectOf(column, data).values()).toEqual({ a: value });
});

test('hooks hear of the stored choice and of each change, and one that fails holds up nothing', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const keyUp = vi.fn(() => JSON.parse('broken'));
  const { form, values } = selectOf({ keyUp, onValue: { s: 'form.title = "small"' } }, { a: 'm' });
  // Set after drawing, so the single call expected below comes from `form_setValue` and not from
  // the stored choice.
  Object.assign(form, { triggerOnChange: true, onChange: vi.fn() });
  expect(form.title).toBe('Booking');
  form.form_setValue('a', 's');
  // `keyUp` throws each time, yet the `onValue` code that runs after it still sets the title.
  expect([keyUp.mock.calls, form.title, values()]).toEqual([[['m'], ['s']], 'small', { a: 's' }]);
  expect(form.onChange).toHaveBeenCalledOnce();
});

test('other types get only its choices or entries, and nobody is told of a change', () => {
  const keyUp = vi.fn();
  const { form, block } = selectOf({ values: () => ({ s: 'Small' }), keyUp });
  expect(form.form_types.select(block('a'), false, true)).toEqual({ s: 'Small' });
  expect(form.form_types.select(block('a'), true)).toBe('<option value="s" data-visible="Small">Small</option>');
  // Drawing the field itself is silent as well: with nothing stored and no default, the list
  // merely shows its first entry.
  expect(keyUp).not.toHaveBeenCalled();
});

test("a choice of one's own is added once, as it was typed, and its panel goes with the form", () => {
  const { form, block, entries, values } = selectOf({ create_new: 1 });
  const add = (text: string): void => {
    block('a').find('.kesto-btn').trigger('click');
    $('.popover-base input').val(text);
    $('.popover-base .kesto-btn').last().trigger('click');
  };
  // The first text adds an entry, the second finds it there, and the blank one is refused, which
  // leaves one panel open for the removal below.
  for (const text of ['<b>XL', '<b>XL', ' ']) add(text);
  expect([entries().slice(2), values(), $('.popover-base').length]).toEqual([['<b>XL=<b>XL'], { a: '<b>XL' }, 1]);
  form.save_container.remove();
  expect($('.popover-base, .kesto-rightclick-overlay')).toHaveLength(0);
});
