import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../../journeys/support/unit/forms';
import type { Column, FormOptions } from '../definition';

declare let localCache: Record<string, any>;

const press = (selector: string) => $(selector).trigger('click');
const texts = (selector: string) => Array.from($(selector), (element) => element.textContent?.trim());
const shownKeys = () =>
  Array.from(
    $('.vrel-form-block').not('.displayNone, .hide-by-collapsible, .force-hide'),
    (block) => block.dataset.col,
  );

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(window, { innerWidth: 1280 });
});
afterEach(() => vi.useRealTimers());

test.each<[column: Column, data: object | undefined, isDrawn: boolean]>([
  [{ new: 0 }, undefined, false],
  [{ new_hide: 1 }, undefined, false],
  [{ edit: 0 }, {}, false],
  [{ edit: 0, edit_if_empty: 1 }, { a: null }, true],
  [{ edit: 0, edit_if_empty: 1 }, { a: 0 }, false],
  [{ editDepends: { kind: ['=', 2] } }, {}, true],
  [{ editDepends: { kind: ['!=', 2] } }, {}, false],
])('the column %j with the record %j is drawn: %s, and a form without any says so', (column, data, isDrawn) => {
  const warn = vi.spyOn(console, 'warn').mockClear();
  localCache.tables = { 7: { kind: '2' } };
  expect(formOf({ a: column }, { data, orm_name: 'tables', edit_id: 7 }).block('a').length > 0).toBe(isDrawn);
  expect(warn.mock.calls.join().includes('none of its columns (a)')).toBe(!isDrawn);
});

test('a record that came with a loaded table decides, too, which of its columns are drawn', () => {
  localCache.sales = [{ 1: { status: 'new' } }, { status: 'structure' }, '', ''];
  const column = (operator: string): Column => ({ editDepends: { status: [operator, 'new'] } });
  const { block } = formOf({ a: column('='), b: column('!=') }, { data: {}, orm_name: 'sales', edit_id: 1 });
  expect([block('a').length, block('b').length]).toEqual([1, 0]);
});

test('what switches a record off or deletes it comes last, and deleting is no value', () => {
  const columns = { deleted: { type: 'delete' }, disabled: { type: 'boolean', name: 'disabled' }, a: {} };
  const { form, values } = formOf(columns, { data: {}, groups: { one: { collection: ['a'] } } });
  form.show();
  expect([shownKeys(), values()]).toEqual([['a', 'disabled', 'deleted'], { a: '', disabled: 0 }]);
});

test.each<[Column, string]>([
  [{}, 'Due Date'],
  [{ label: 'label:save' }, 'Save'],
  [{ label: '{"de":"Gast"}' }, 'Gast'],
  [{ label: 'eval: "For " + data.guest' }, 'For <img src="x">'],
  [{ label: 'eval: nobody.home' }, 'Due Date'],
])('the column %j is called %s', (column, markup) => {
  const { block } = formOf({ due_date: column }, { data: { guest: '<img src=x onerror=alert(1)>' } });
  expect(block('due_date').children('.vrel-form-label').html()).toBe(markup);
});

test('a key that stands in for a label is no markup', () => {
  const key = `<b>"a'`;
  formOf({ [key]: {} }, { groups: { [key]: { collection: [key] } } });
  expect(texts('.form-head .kesto-btn, .vrel-form-label')).toEqual([key, `insert_${key}`]);
});

test('choices with words of their own keep them for screen readers, in a group that has the label', () => {
  kesto_register_form_type(
    'size',
    () => '<label><input type="radio">Small</label><input>',
    () => '',
  );
  const size = formOf({ a: { type: 'size', label: 'Size' } }).block('a');
  const names = Array.from(size.find('input').addBack('[role="group"]'), (part) => part.getAttribute('aria-label'));
  expect(names).toEqual(['Size', null, 'Size']);
});

test.each<[Column['helper'], string | undefined]>([
  [{ en: 'One', de: 'Eins' }, 'One'],
  [{ a: 'One', b: { en: 'Two' } }, 'One<br><br>Two<br>'],
  [{ a: '' }, undefined],
  ['{}', undefined],
])('the help %j reads %s', (helper, markup) => {
  expect(
    formOf({ a: { helper, show_helper: 1 } })
      .block('a')
      .find('.vrel-form-help')
      .html(),
  ).toBe(markup);
});

const COLUMNS = { a: {}, b: {}, c: {}, d: {} };
const groups = {
  price: { collection: ['d'] },
  settings: { sort: 2, collection: ['b'] },
  empty: { collection: ['missing'] },
  general: { sort: 1, collection: ['c', 'a'] },
};

function open(options: FormOptions) {
  const made = formOf(COLUMNS, { groups, ...options });
  made.form.show();
  vi.advanceTimersByTime(50);
  return made;
}

test.each<[FormOptions, tabs: string[], shown: string[]]>([
  [{}, ['General', 'Settings', 'Price'], ['a', 'c']],
  [{ speed_up: true }, ['General', 'Settings', 'Price'], ['c', 'a']],
  [{ groups_left: true, speed_up: true }, ['General', 'Settings', 'Price'], ['c', 'a']],
  [{ specific_cols: ['b', 'missing', 'a'], groups_left: true }, [], ['b', 'a']],
  [{ groups: { empty: groups.empty }, step_system: true }, [], ['a', 'b', 'c', 'd']],
])('with %j a form opens with the tabs %j and shows %j', (options, tabs, shown) => {
  open(options);
  expect([texts('.form-head .kesto-btn'), shownKeys()]).toEqual([tabs, shown]);
});

test.each([{}, { speed_up: true }])('with %j, tabs that fold have their fields below them', (options) => {
  open({ collapsible: true, ...options });
  press('[data-group-id="settings"]');
  expect([shownKeys(), $('[data-col="b"]').prevAll('.kesto-btn').first().text()]).toEqual([['b'], 'Settings']);
  press('[data-group-id="settings"]');
  expect(shownKeys()).toEqual([]);
});

test.each([{}, { speed_up: true }])('with %j, hiding all columns of a tab takes the tab away', (options) => {
  const { form, values } = open(options);
  form.hide(['d']);
  expect([texts('.form-head .kesto-btn'), shownKeys().length]).toEqual([['General', 'Settings'], 2]);
  form.hide(['a', 'c']);
  expect([shownKeys(), Object.keys(values() ?? {}).length]).toEqual([['b'], 4]);
});

test('the buttons lead through the steps, and the last one saves them all', () => {
  const { saved } = open({ step_system: true });
  const buttons = () => texts('.vrel-modal-buttons .kesto-btn').join();
  const seen = [buttons()];
  for (const button of ['.createInsert', '.cancel', '.createInsert', '.createInsert']) {
    press(button);
    seen.push(buttons());
  }
  expect(seen).toEqual(['Cancel,Next', 'Back,Next', 'Cancel,Next', 'Back,Next', 'Back,Create']);
  press('.createInsert');
  expect(saved.mock.calls).toEqual([[{ a: '', b: '', c: '', d: '' }, null]]);
});

test.each<[Column, object | undefined, unknown]>([
  [{ defaultValue: '5' }, undefined, null],
  [{ required: 1 }, {}, null],
  [{}, { a: 0 }, '0'],
  [{ onNull: { '0_is_null': true } }, { a: '0' }, null],
  [{ multilanguage: 1 }, { a: '{"en":""}' }, null],
  [{ icon: 'ion-cash', dependency: [{ other: 'x' }] }, { a: null }, null],
  [{ onNull: [] as object, defaultValue: '5' }, undefined, '5'],
])('the lock of %j with the record %j gives %j', (column, data, value) => {
  expect(formOf({ other: {}, a: { onNull: {}, ...column } }, { data }).values()?.a).toBe(value);
});

test('a lock keeps what was typed, unless a plug-in knows the value of the original', () => {
  const { type, values, form } = formOf({ a: {} }, { onNull: { label: 'Default' }, edit_id: 7, data: { a: '1' } });
  type('a', '2');
  press('.onNull-label-icon');
  expect(values()).toEqual({ a: null });
  press('.prevent.onNull');
  expect(values()).toEqual({ a: '2' });

  kesto_register_function('shortcuts', 'getFromOriginalArticle', ({ key, id }) => `${key} of ${id}`);
  Object.assign(form, { triggerOnChange: true, onChange: vi.fn() });
  press('.onNull-label-icon');
  press('.prevent.onNull');
  expect(values()).toEqual({ a: 'a of 7' });
  expect(form.onChange).toHaveBeenCalledTimes(2);
});
