import { expect, test, vi } from 'vitest';
import { drawn, formOf } from '../../../../../journeys/support/unit/forms';
import type { Column } from '../../definition';

const GUEST = drawn({ name: { required: 1 }, age: { dependency: [{ name: 'Jon' }] }, since: { edit: 0 } });

function valuesOf(column: Column, stored: unknown) {
  const parts = formOf(
    { a: { type: 'values', values: GUEST, ...column } },
    { data: { a: stored }, trigger_on_change: 1 },
  );
  return { ...parts, all: (selector: string): JQuery => parts.block('a').find(selector) };
}

test.each([
  [{}, 'no list', '[]'],
  [{ values_object_key: 'name' }, '', '{}'],
  [{}, '[{"name":"Mira","age":"40"},null,{"name":"Jon"}]', '[{"name":"Mira","age":"40"},{"name":"Jon","age":""}]'],
  [{}, '[{"name":"Mira","since":2019}]', '[{"name":"Mira","since":2019}]'],
  [{ values_object_key: 'name' }, '{"Mira":{},"Eva":{"name":"x"}}', '{"Mira":{"name":"Mira"},"Eva":{"name":"Eva"}}'],
])('with %j the stored %s is saved as %s', (column, stored, saved) => {
  expect(valuesOf(column, stored).values()).toEqual({ a: saved });
});

test('of two entries with the same key the later one stays', () => {
  const { all, values } = valuesOf({ values_object_key: 'name' }, { Mira: { since: 1 }, Eva: { since: 2 } });
  all('[data-col="name"] input').val('Eva');
  expect(JSON.parse(values()?.a)).toEqual({ Eva: { name: 'Eva', since: 2 } });
});

test('entries come and go, with a word only between them', () => {
  const { form, all } = valuesOf({ values_rules: 'or' }, [{ name: 'Mira' }, { name: 'Jon' }]);
  const shape = () =>
    Array.from(all('.values-block, .values-or'), (part) => $(part).find('input').val() ?? part.textContent);
  form.onChange = vi.fn();
  all('.values-add')[0].click();
  expect([shape(), all('.force-hide-by-dependency').length]).toEqual([['Mira', 'or', 'Jon', 'or', ''], 2]);
  all('.values-deletor')[0].click();
  expect(shape()).toEqual(['Jon', 'or', '']);
  expect(form.onChange).toHaveBeenCalledOnce();
});

test('the buttons of an entry say of what, whatever it is about by then', () => {
  const { all } = valuesOf({ sortable: 1 }, [{ name: 'Mira' }, { name: 'Jon' }]);
  all('[data-col="name"] input').first().val('Eva');
  const buttons = all('.values-deletor, .kesto-sorting-steps > .kesto-btn').trigger('focus').get();
  const names = buttons.map((button) => button.getAttribute('aria-label'));
  expect(names).toEqual(
    ['Eva', 'Jon'].flatMap((name) => ['Move up', 'Move down', 'Delete'].map((word) => `${word}: ${name}`)),
  );
});

test.each([
  ['values', { name: {} }, { name: '' }],
  ['rows', { one: { data: drawn({ name: { defaultValue: 'Guest' } }) } }, { name: 'Guest' }],
])('a new entry of %s takes over nothing that the record calls the same', (type, inside, entry) => {
  const list = { type, values: type === 'rows' ? inside : drawn(inside) };
  const { block, values } = formOf({ name: {}, list }, { data: { name: 'Lunch' } });
  block('list').find('.vrel-form-entry-add > .kesto-btn')[0].click();
  expect(JSON.parse(values()?.list)).toEqual([entry]);
});

test('a collapsed entry shows its title as text, and opens when something in it is wrong', () => {
  const { all, values } = valuesOf({ collapse: 'name' }, [{ name: '<b>Mira</b>' }, { name: '' }]);
  const heads = (): string[] =>
    Array.from(all('.collapsed > [aria-expanded="false"]'), (head) => head.textContent ?? '');
  expect([heads(), values(), heads()]).toEqual([['<b>Mira</b>', ''], undefined, ['<b>Mira</b>']]);
  all('[data-col="name"] input').last().val('Eva');
  all('[aria-expanded="true"]')[0].click();
  expect(heads()).toEqual(['<b>Mira</b>', 'Eva']);
});
