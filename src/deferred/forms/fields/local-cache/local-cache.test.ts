import { beforeEach, expect, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';
import type { Column, FormOptions } from '../../definition';

declare let localCache: Record<string, any>;

beforeEach(() => {
  localCache.houses = { 7: { name: 'Harbour' }, 8: { name: 'Shed' } };
  localCache.rooms = {
    3: { name: 'Bar', house: '7', floor: 0, tags: '1,12', price: '9.5', text: 5 },
    4: { name: 'Gone', house: 7, deleted: '1' },
    10: { name: 'default', house: 8, floor: 0, tags: '2' },
    11: { name: '{"en":"Loft"}', house: 9, floor: 1 },
  };
  Object.assign(locales, { 5: { en: 'Fish &amp; Chips' } });
});

const ROOMS = { type: 'localCache', localCache: 'rooms' };
const entriesIn = (block: JQuery): string[] =>
  Array.from(block.find('option'), ({ value, text }) => `${value}=${text}`);
const offered = (column: Column, options?: FormOptions): string[] =>
  entriesIn(formOf({ a: { ...ROOMS, ...column } }, options).block('a'));

test.each<[Column, string[]]>([
  [{ allowEmpty: 1 }, ['3=Bar', '10=Default', '11=Loft', '=']],
  [{ localCache: 'nothing', allowEmpty: 1 }, ['=']],
  [{ localCache_scope: 'nowhere' }, []],
  [{ localCache_filters: '[]' }, ['3=Bar', '10=Default', '11=Loft']],
  [{ localCache_out: '{key}', localCache_id: 'floor' }, ['0=10', '1=11']],
  [{ localCache_id: 'text', allowEmpty: 1 }, ['5=Bar', '=']],
  [{ localCache_out: ['house', 'floor'], localCache_id: 'eval: $$house$$ + 1', sort: [8] }, ['8=7 0']],
  [{ localCache_out: 'text', localCache_localize: 1, sort: [3] }, ['3=Fish & Chips']],
  [
    {
      localCache_out: {
        house: { localCache: 'houses', localCache_out: 'name' },
        price: { format: 'value && value * 2', price: true, title: 'CHF' },
      },
    },
    ['3=Harbour CHF 19.00', '10=Shed CHF', '11=CHF'],
  ],
])('%j offers %j', (column, entries) => {
  expect(offered(column)).toEqual(entries);
});

const filter = (filter_type: string, filter_data: unknown[], more = {}) => ({ filter_type, filter_data, ...more });

test.each<[object, number[]]>([
  [{ house: 7, floor: '0' }, [3]],
  [{ house: filter('OR', [7, 8]) }, [3, 10]],
  [{ house: filter('AND', [7, 8], { NOT: true }) }, [11]],
  [{ house: filter('', [7]) }, []],
  [{ tags: filter('CONTAINS', [1, 2]) }, [3, 10]],
  [{ tags: filter('CONTAINS', [2], { split: true }) }, [10]],
  [{ house: filter('AND', ['$$house$$', '$$none$$'], { disable_filter_on_null: true }) }, [10]],
  [{ house: filter('OR', [7, '$$none$$'], { disable_filter_on_null: true }) }, [3, 10, 11]],
  [{ house: filter('AND', ['activeOffer']) }, [11]],
  [{ house: filter('AND', ['eval: %id% - 10 + $$house$$']) }, [10, 11]],
])('the filters %j pass the rows %j', (localCache_filters, keys) => {
  vrel.active.offer = 9;
  expect(offered({ localCache_filters }, { data: { house: '8' } }).map(Number.parseFloat)).toEqual(keys);
});

test.each(['eval: window.ran = 1', '" + (window.ran = 1) + "', 'calc(1+1)'])('the stored %j stays a value', (name) => {
  localCache.rooms = { 1: { name } };
  const localCache_filters = { name: filter('AND', ['$$name$$', 'eval: "$$name$$"', 'eval: $$name$$']) };
  const column = { localCache_filters, localCache_id: 'eval: "$$name$$"' };
  expect(offered(column, { data: { name }, orm_name: 'GC-1' })).toEqual([`${name}=${name}`]);
  expect('ran' in window).toBe(false);
});

test("a module's form reads paged tables, offers the admin among the stations, and resolves expressions", () => {
  localCache.auth_stations = [{ 2: { id: 2, name: 'Kitchen' }, 3: { id: 3, name: 'Bar' } }, {}, 'sum', ''];
  const column = { localCache: 'auth_stations' };
  expect(offered(column, { orm_name: 'GC-1' })).toEqual(['0=Admin', '2=Kitchen', '3=Bar']);
  expect(offered(column)).toEqual(['2=Kitchen', '3=Bar']);

  vrel.custom_modules.system_variables.station = { eval: '3' };
  const station = vrel.custom_modules.helpers.createWorkflowExpression('system_variable', 'Station', 'station');
  for (const entry of [station, `eval: if (true) { return Number(${station}) }`])
    expect(offered({ ...column, localCache_filters: { id: filter('AND', [entry]) } })).toEqual(['3=Bar']);
});

test.each<[Column, looks: number]>([
  [{}, 0],
  [{ localCache_out: { name: { style: 'color: red' } }, localCache_getText: 1 }, 3],
])(
  'tiles get the plainly formatted words of a row, however a guest has wrapped them, and looks only by %j',
  (column, looks) => {
    const hidden = '{"en":"\\u003cimg src=x onerror=alert(1)>"}';
    const names = [
      '<b onclick="alert(1)" style="position: fixed">Bar</b><style>a {}</style>',
      hidden,
      JSON.stringify({ en: hidden }),
    ];
    localCache.rooms = names.map((name) => ({ name }));
    const { form, block } = formOf({ a: { ...ROOMS, ...column } });
    const rows = form.form_types.localCache(true, null, block('a')) as object;
    const tiles = $('<div>').html(
      Object.values(rows)
        .map((text) => vrel.helpers.getText(text, true))
        .join(''),
    );
    expect([tiles.find('b').text(), tiles.find('[onclick], img, style').length]).toEqual(['Bar', 0]);
    expect(tiles.find('[style]')).toHaveLength(looks);
  },
);

test('choices narrow another list, also on a step that waits, in place of its own filters', () => {
  const columns = {
    house: { type: 'localCache', localCache: 'houses', onChange: { room: 'house' } },
    floor: { ...ROOMS, localCache_id: 'floor', onChange: { room: 'floor' } },
    room: { ...ROOMS, localCache_filters: { floor: 1 }, icon: 'ion-home' },
  };
  const groups = { one: { collection: ['house', 'floor'] }, two: { collection: ['room'] } };
  const { form, block, values } = formOf(columns, { data: { house: 7, room: 11 }, groups, step_system: true });
  form.show();
  form.group_container?.children().first().trigger('click');
  expect(entriesIn(block('room'))).toEqual(['11=Loft']);
  form.form_setValue('house', 8);
  expect([entriesIn(block('room')), values()?.room]).toEqual([['10=Default'], '10']);
  form.form_setValue('floor', 1);
  expect([entriesIn(block('room')), values()?.room]).toEqual([[], null]);
});

test.each<[string, Column]>([
  ['a drop-down', {}],
  ['tiles', { type: 'grid', values: 'localCache' }],
])('in %s a stored row is called by its name when it is no longer on offer', (_field, column) => {
  const columns = { a: { ...ROOMS, localCache_filters: { floor: 1 }, ...column } };
  for (const [a, name] of Object.entries({ 3: 'Bar', 4: 'Gone' })) {
    const { block, values } = formOf(columns, { data: { a } });
    expect([block('a').find('option:selected, .checked').text(), values()]).toEqual([name, { a }]);
  }
});
