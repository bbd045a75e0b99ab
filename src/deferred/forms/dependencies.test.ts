/*
 * Draws small forms, changes their fields and checks which columns show. A hidden column has no
 * value, so the keys of values() tell what is visible; an error holds all values back and gives
 * undefined. Two tests count how often values are asked for, because the walk through dependents
 * could grow out of hand.
 */
import { expect, test, vi } from 'vitest';
import { drawn, formOf } from '../../../journeys/support/unit/forms';
import type { Columns } from './definition';
import type { Form } from './form';

/**
 * The comparison stands on the left: 1 must be at most the value, and 5 at least. So 3 passes
 * both, 0 fails the first and 6 the second.
 */
const BETWEEN = [
  { operator: 'smaller_or_equal', comparison: 1 },
  { operator: 'greater_or_equal', comparison: 5 },
];

test.each<[dependency: any, shownFor: string[], hiddenFor: string[]]>([
  ['[{"a":"CH"}]', ['CH'], ['DE', '']],
  [[{ a: 1 }, { a: 2 }], ['1', '2'], ['3']],
  [[{ a: 1, b: 'other' }], [], ['1']],
  [[{ a: 'NOT NULL' }], ['0'], ['']],
  [[{ a: { value: 10, operator: 'greater_than' } }], ['5'], ['15', '']],
  [[{ e: 'is_not', a: 'x' }], ['y'], ['x']],
  [[{ a: { value: BETWEEN } }], ['3'], ['6', '0']],
  [{ a: 'x' }, ['y'], []],
  ['[{', ['y'], []],
])('the dependency %j shows a field for %j, and not for %j', (dependency, shownFor, hiddenFor) => {
  const { type, values } = formOf({ a: {}, b: {}, c: { dependency } });
  const shows = (text: string) => {
    type('a', text);
    return 'c' in (values() ?? {});
  };
  // One form takes all texts in turn, so each test starts from what the text before has left.
  expect([...shownFor, ...hiddenFor].filter(shows)).toEqual(shownFor);
});

test('a column that is reached on two ways is tested after both, and a circle ends', () => {
  const { type, values } = formOf({
    a: { dependency: [{}, { c: 'never' }] },
    c: { required: 1, dependency: [{ a: 'NOT NULL', b: 'B' }] },
    b: { defaultValue: 'B', dependency: [{ a: 'yes' }] },
  });
  // c is tested first, while b is still hidden, and again once b shows. Then it is visible, empty
  // and required, which holds the values back. After "no" it goes the same way: b hides, and takes
  // c with it.
  type('a', 'yes');
  expect(values()).toBeUndefined();
  type('a', 'no');
  expect(values()).toEqual({ a: 'no' });
});

test('switches that rule each other out are not asked on every way between them', () => {
  const keys = [...'abcdef'];
  const othersOff = (key: string) =>
    Object.fromEntries(keys.filter((other) => other !== key).map((other) => [other, 0]));
  const columns = keys.map((key) => [key, { type: 'boolean', dependency: [othersOff(key)] }]);
  const { form, block, values } = formOf(Object.fromEntries(columns));
  const asked = vi.spyOn(form.form_collect, 'boolean');
  block('c').find('[role="switch"]').trigger('click');
  expect(values()).toEqual({ c: 1 });
  // Without a limit, 5 + 20 + 60 + 120 + 120 = 325 ways that repeat no switch lead away from c.
  // The bound is 216 calls.
  expect(asked.mock.calls.length).toBeLessThan(keys.length ** 3);
});

test('a form is drawn with a few tests for each column of a long chain, also of one inside a field', () => {
  const asked = vi.fn(() => 1);
  kesto_register_form_type('counted', () => vrel.ele.div(), asked);
  const chain = Array.from({ length: 50 }, (_column, place) => {
    const dependency = place ? [{ [`k${place - 1}`]: 1 }] : '';
    return [`k${place}`, { type: 'counted', dependency }];
  });
  formOf(Object.fromEntries(chain));
  // Walking to the end from each column would take 49 + 48 + ... + 1 = 1225 tests; the bound is
  // 150.
  expect(asked.mock.calls.length).toBeLessThan(3 * chain.length);
  asked.mockClear();
  formOf({ entries: { type: 'values', values: drawn(Object.fromEntries(chain)), defaultValue: '[{}]' } });
  expect(asked.mock.calls.length).toBeLessThan(3 * chain.length);
});

// In the first case a is 1 and hides b, whose absence hides a; no value is not false, so b stays
// away. In the second, a change of the list a splits the other values too: "x,y" becomes x and y,
// and b hides. The change of text compares it whole and shows b, but z leads through a to b once
// more, and b ends hidden.
test.each<[string, Columns, shown: string[]]>([
  [
    'two that contradict each other',
    { a: { defaultValue: 1, dependency: [{ b: 1 }] }, b: { defaultValue: 1, dependency: [{ a: false }] } },
    [],
  ],
  [
    'a comma in a text beside a list',
    {
      b: { dependency: [{ a: 'x', text: 'x,y' }] },
      a: { type: 'list', values: { x: 'X' }, defaultValue: 'x', dependency: [{ z: 'z' }] },
      text: { defaultValue: 'x,y' },
      z: { defaultValue: 'z' },
    },
    ['a', 'text', 'z'],
  ],
])('a form begins as if its columns had changed one after the other: %s', (_case, columns, shown) => {
  expect(Object.keys(formOf(columns).values() ?? {})).toEqual(shown);
});

test('an unknown operator leaves the fields as they are; a form may do without dependencies', () => {
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  expect(formOf({ a: {}, b: { dependency: [{ e: 'rhymes', a: 1 }] } }).values()).toEqual({ a: '', b: '' });
  expect(logged).toHaveBeenCalledOnce();
  logged.mockRestore();
  // Nothing is registered here, so b shows although a is not 1.
  expect(formOf({ a: {}, b: { dependency: [{ a: 1 }] } }, { no_dependencies: 1 }).values()).toEqual({ a: '', b: '' });
});

test.each([',', ';'])('any item of a list with "%s" meets a condition, also after another change', (sign) => {
  const { type, values } = formOf({
    a: { type: 'list', delimiter: sign, values: { x: 'X', y: 'Y', z: 'Z' }, defaultValue: `x${sign}y` },
    b: {},
    y: { dependency: [{ a: 'y' }] },
    z: { dependency: [{ a: 'z' }] },
    both: { dependency: [{ a: 'y', b: 'yes' }] },
  });
  expect(values()).toEqual({ a: `x${sign}y`, b: '', y: '' });
  // The change now comes from b, which is no list; a is still split, being one itself.
  type('b', 'yes');
  expect(values()).toEqual({ a: `x${sign}y`, b: 'yes', y: '', both: '' });
});

test('the fields of a repeated entry follow their own entry', () => {
  const columns = drawn({ a: {}, b: { dependency: [{ a: 'yes' }] } });
  const twice = (form: Form) =>
    vrel.ele.div(
      '',
      [1, 2].map(() => form.steps.cols(columns, 2, vrel.ele.div('values-block'))),
    );
  kesto_register_form_type('twice', twice, () => '');
  // The columns a and b stand three times: in both entries and outside. Only the first a gets
  // "yes"; the outer b looks at the outer a, never into an entry.
  const { type, block } = formOf({ entries: { type: 'twice' }, ...columns });
  type('a', 'yes');
  expect(Array.from(block('b'), (b) => b.matches('.force-hide-by-dependency'))).toEqual([false, true, true]);
});
