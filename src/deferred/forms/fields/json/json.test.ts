import { expect, test, vi } from 'vitest';
import { drawn, formOf } from '../../../../../journeys/support/unit/forms';
import type { Columns, Words } from '../../definition';

const json = (name: Words, columns: Columns) => ({ type: 'json', name, jsonData: drawn(columns) });

test('columns inside columns read their own level of the record, and go back into it', () => {
  const inner = json('inner', { a: {} });
  const stored = { inner: '{"a":"deep"}', a: 'middle' };
  const data = { outer: JSON.stringify(stored), a: 'top' };
  expect(formOf({ outer: json('outer', { inner, a: {} }), a: {} }, { data }).values()).toEqual(data);
});

test.each([
  [undefined, '{"a":"new"}'],
  [{ all: 'broken', a: 'top' }, '{"a":""}'],
])('the record %j gives %s', (data, all) => {
  expect(formOf({ all: json('all', { a: { defaultValue: 'new' } }) }, { data }).values()).toEqual({ all });
});

test.each([
  [{ en: 'Options' }, 'x'],
  ['Options', 'x'],
  ['field', 'y'],
])('with the name %j it shows and saves "%s": a caption names no field of the record', (name, a) => {
  const { values } = formOf({ all: json(name, { a: {} }) }, { data: { all: '{"a":"x"}', field: '{"a":"y"}' } });
  expect(values()).toEqual({ all: JSON.stringify({ a }) });
});

test('a column that is only edited while it is empty looks at its own level', () => {
  const all = json('all', { a: { edit: 0, edit_if_empty: 1 }, b: { edit: 0, edit_if_empty: 1 } });
  expect(
    formOf({ all }, { data: { all: '{"a":"x"}', b: 'y' } })
      .block('all')
      .find('[data-col]')
      .attr('data-col'),
  ).toBe('b');
});

test('what is wrong inside holds the save back, and is said with all else', () => {
  const { values, errors } = formOf({ all: json('all', { a: { required: 1 } }), b: { required: 1 } });
  expect([values(), errors()]).toEqual([undefined, ['Required', 'Required']]);
});

test("what can't be edited or isn't shown keeps its stored value; what a change hides loses it", () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const [b, c] = ['x', 'other'].map((a) => ({ dependency: [{ a }] }));
  const all = json('all', { fixed: { edit: 0 }, foreign: { type: 'unknown' }, a: {}, b, c });
  const { values, type } = formOf({ all }, { data: { all: '{"fixed":1,"foreign":2,"a":"x","b":"y","c":"z"}' } });
  type('a', 'z');
  expect(values()).toEqual({ all: '{"fixed":1,"foreign":2,"a":"z","c":"z"}' });
});

test('a covered picture inside keeps its address, and what was typed beside it is saved', () => {
  const all = json('all', { photo: {}, a: {} });
  const { values, type, block } = formOf({ all }, { data: { all: '{"photo":"old.png","a":"x"}' } });
  block('photo').append('<div class="prevent main-preventer">');
  type('a', 'y');
  expect(values()).toEqual({ all: '{"photo":"old.png","a":"y"}' });
});

test('a text inside whose editor comes late changes nothing by that', () => {
  vi.spyOn(vrel, 'require').mockImplementation(() => {});
  const { block, values } = formOf({ all: json('all', { a: { type: 'textarea', tiny: 1 }, b: {} }) }, { data: {} });
  const before = values();
  block('a').find('.kesto-is-loading').remove();
  expect([before, values()]).toEqual([{ all: '{"a":"","b":""}' }, before]);
});
