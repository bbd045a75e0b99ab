/*
 * Drives the `rows` field through forms made by `formOf`: it presses buttons, picks tiles in
 * dialogs and compares what the form then collects. `rowsOf` makes a form with one column `a`, on
 * `TREE` unless a case brings its own choices. The dialogs are looked up in the whole document,
 * and `choose` clicks in the last one, which is the one on top.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';
import type { Column } from '../../definition';

const leaf = (key: string, more: Column = {}): Column => ({ label: key, data: { [key]: { type: 'text' } }, ...more });

/**
 * `dish` is offered once for each row, `sauce` only beside a dish, and `staff` only for an app of
 * type 1. A row with a dish is thus left with the `extras` branch alone.
 */
const TREE = {
  dish: leaf('dish', { disableIf: ['dish'] }),
  extras: { label: 'extras', values: { sauce: leaf('sauce', { enableIf: ['dish'] }), note: leaf('note') } },
  staff: leaf('staff', { qk_app_type: 1 }),
};

function rowsOf(column: Column, stored?: unknown) {
  const parts = formOf({ a: { type: 'rows', values: TREE, ...column } }, { data: { a: stored }, trigger_on_change: 1 });
  const press = (selector: string, place = 0): void => parts.block('a').find(selector)[place].click();
  // A list without rows collects as an empty string, which is no JSON, and a form with errors
  // gives no values at all. Both read as no rows here.
  return { ...parts, press, rows: () => JSON.parse(parts.values()?.a || '[]') };
}

const offered = (): JQuery => $('.vrelModal').last().find('.clickable strong');
const titles = (): string[] => Array.from(offered(), (title) => title.textContent ?? '');
const choose = (title: string): void => offered()[titles().indexOf(title)].click();

beforeEach(() => void vi.spyOn(vrel, 'require').mockImplementation(() => {}));

test('a row is put together from the choices that go with it, and goes with the last of them', () => {
  const { form, press, type, rows, values } = rowsOf({});
  form.onChange = vi.fn();
  press('.first-btn');
  expect(titles()).toEqual(['dish', 'extras']);
  expect($('.rows-choices').text()).not.toContain('_helper');
  choose('dish');
  type('dish', 'Soup');
  press('.rows-entry-add-btn'); // only the branch is left, which opens at once
  expect(titles()).toEqual(['sauce', 'note']);
  choose('sauce');
  // Picking a leaf closes every dialog on the way to it, hence the 0.
  expect([rows(), $('.vrelModal').length]).toEqual([[{ dish: 'Soup', sauce: '' }], 0]);

  vi.mocked(form.onChange).mockClear();
  // The first trash button belongs to `dish`. The sauce stays although it was offered only because
  // of the dish: conditions count when choosing, not afterwards.
  press('.rule-trasher');
  expect(rows()).toEqual([{ sauce: '' }]);
  press('.rule-trasher');
  expect([values(), vi.mocked(form.onChange).mock.calls.length]).toEqual([{ a: '' }, 2]);
});

test("the app's type still counts once the user's layouts have come", () => {
  vi.stubGlobal('whitelabel', { data: { settings: { qk_app_type: 1 } } });
  vi.stubGlobal('$usermeta', {});
  rowsOf({}).press('.first-btn');
  // The titles are kept and checked last, so that a failing check leaves neither stubbed globals
  // nor an open dialog behind.
  const found = titles();
  vi.unstubAllGlobals();
  vrel.modal.closeAll();
  expect(found).toContain('staff');
});

test('a row isn’t offered what would only replace its values, nor a way to add nothing', () => {
  const { block, press, rows } = rowsOf({ values: { dish: leaf('dish'), more: { values: { note: leaf('note') } } } }, [
    { dish: 'Soup' },
  ]);
  const canAdd = (): boolean => !block('a').find('.rows-entry-add').hasClass('displayNone');
  // No dialog comes up: `dish` would replace its own values, and `more` holds a single leaf, so
  // `note` is taken straight away. After that nothing is left to offer, until the trashed `dish`
  // is free again.
  press('.rows-entry-add-btn');
  expect([rows(), canAdd()]).toEqual([[{ dish: 'Soup', note: '' }], false]);
  press('.rule-trasher');
  expect(canAdd()).toBe(true);
});

test.each([
  ['cancelled', () => vrel.modal.closeLast()],
  ['cleared away', () => vrel.modal.closeAll()],
])('a chooser that is %s leaves no row behind, and the one button is back', (_how, close) => {
  const { block, press } = rowsOf({ one_rule: 1 });
  press('.first-btn');
  expect(block('a').find('.first-btn').hasClass('displayNone')).toBe(true);
  // Both ways of closing must reach the `done` of the chooser, which drops the empty row and shows
  // the button.
  close();
  expect(block('a').find('.rows-entry, .first-btn.displayNone')).toHaveLength(0);
});

test('rows that come by themselves are filled at once, or ask above the dialog of their form', async () => {
  const single = rowsOf(
    { values: { note: leaf('note') }, auto_insert: '3', no_delete: 1, no_button: 1 },
    '[{"note":"x"}]',
  );
  // One row is stored and three are asked for, so two are added, each filled by the only choice.
  expect(single.rows()).toEqual([{ note: 'x' }, { note: '' }, { note: '' }]);
  expect(single.block('a').find('.rule-trasher, .first-btn')).toHaveLength(0);

  const { form, block } = rowsOf({ auto_insert: 2 });
  form.show();
  // The dialog of the form and one for each of the two new rows.
  await vi.waitFor(() => expect($('.vrelModal')).toHaveLength(3));
  choose('dish');
  // The rows share one chooser, so a pick for the last closes both dialogs, and the other row,
  // still empty, goes.
  expect([$('.vrelModal').length, block('a').find('.rows-entry').length]).toEqual([1, 1]);
});

test('a stored row that no choice can show comes back untouched until somebody adds to it', () => {
  const { press, rows } = rowsOf({}, '{"x":{"gone":[1]},"y":null,"z":{"note":"Hot","dish":"Soup"}}');
  press('.rows-entry-add-btn');
  vrel.modal.closeLast();
  // The null entry is skipped, and the keys of the last row follow the tree, not the stored text.
  expect(rows()).toEqual([{ gone: [1] }, { dish: 'Soup', note: 'Hot' }]);
  press('.rows-entry-add-btn');
  choose('dish');
  // A choice takes the place of the unknown content, so `gone` isn't kept.
  expect(rows()[0]).toEqual({ dish: '' });
});

test('a surcharge is of one kind only; rows that are set from outside replace all others', () => {
  const kind = (flag: number) => ({
    data: { basket_value_smaller: { type: 'hidden' }, [`limit${flag}`]: { type: 'text' } },
  });
  // Both kinds bring the column `basket_value_smaller`, so that key alone can't tell them apart.
  // The first row must become `limit1` and the second `limit0`, never both.
  const tree = { basket_value_smaller: kind(1), basket_value_greater: kind(0) };
  const { form, rows } = rowsOf({ name: 'surcharge_rules', values: tree }, [
    { basket_value_smaller: 1 },
    { limit0: '9' },
  ]);
  expect(rows().map((row: object) => Object.keys(row).sort())).toEqual(
    [1, 0].map((flag) => ['basket_value_smaller', `limit${flag}`]),
  );
  // Rows set this way are matched against the plain tree, without `surchargeChoice`. Here `limit1`
  // fits one kind only.
  form.form_setValue('a', [{ limit1: '5' }]);
  expect(rows()).toEqual([{ basket_value_smaller: '', limit1: '5' }]);
});

test('the columns of a row have defaults, hooks, errors and dependencies of their own', () => {
  const onClick = vi.fn();
  const data = {
    kind: { type: 'text', defaultValue: 'tea', onClick },
    age: { type: 'text', required: 1, dependency: [{ kind: 'wine' }] },
  };
  const { press, rows, errors, values } = rowsOf({ values: { drink: { data } } }, [{ kind: 'wine' }]);
  press('.first-btn');
  // The stored row has wine and lacks the required age, so there is one error and no values. The
  // new row starts with tea, which hides its `age`. The hook ran once for each row, without a
  // click.
  expect([values(), errors(), onClick.mock.calls.map((call) => call[3])]).toEqual([
    undefined,
    ['Required'],
    ['kind', 'kind'],
  ]);
  press('.rule-trasher');
  expect(rows()).toEqual([{ kind: 'tea' }]);
});

test('inside a json column the rows are a list, and hold lists of their own', () => {
  const inner = { type: 'values', values: { b: { type: 'text', edit: 1 } } };
  const jsonData = { list: { type: 'rows', edit: 1, values: { one: { data: { inner } } } } };
  // `list` is a real array here while `inner` is JSON text inside it. Getting the same string back
  // shows that neither is encoded once too often or too seldom.
  const stored = '{"list":[{"inner":"[{\\"b\\":\\"deep\\"}]"}]}';
  expect(formOf({ a: { type: 'json', jsonData } }, { data: { a: stored } }).values()).toEqual({ a: stored });
});
