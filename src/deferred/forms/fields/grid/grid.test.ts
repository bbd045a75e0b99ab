import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';
import type { Column } from '../../definition';

declare let localCache: Record<string, any>;

const SIZES = { big: { label: 'Big' } };
const TILES = {
  1: { name: 'Soup' },
  2: { name: 'Tea' },
  3: { name: 'Beer', value: 'b', taphold: SIZES },
  4: { value: '12:30' },
};

function gridOf(column: Column, stored?: unknown) {
  const parts = formOf({ a: { type: 'grid', values: TILES, ...column } }, { data: { a: stored } });
  const tile = (key: string | number): JQuery => $(`.grid-entry[data-key="${key}"]`);
  const tap = (...keys: (string | number)[]): void => {
    for (const key of keys) tile(key)[0].click();
  };
  return { ...parts, tile, tap, value: () => parts.values()?.a };
}

const press = (words: string): void =>
  $('.popover-base .kesto-btn')
    .get()
    .find((button) => button.textContent === words)
    ?.click();

beforeEach(() => void vi.spyOn(vrel, 'require').mockImplementation(() => {}));

test.each([
  [{}, 2, [1], '1'],
  [{}, '2', [2], ''],
  [{}, '1,2', [], '1,2'],
  [{}, '12:30', [], '12:30'],
  [{ selectable: '2' }, '2,b', [1], '1,2'],
  [{ selectable: 'unlimited' }, 'gone,2,2', [3, 1], '1,2,b,gone'],
  [{ selectable: 'unlimited' }, 'gone,2', ['gone'], '2'],
  [{ selectable: 2, with_taphold: 1 }, 'gone:big', [1], '1:1,gone:big'],
  [{ selectable: 'unlimited' }, 'all', [], 'all'],
  [{ grid_show_only_selected: 1 }, '2,gone', [2], 'gone'],
  [{}, 'gone', [1, 1], ''],
  [{ selectable: 'none' }, '', [1], ''],
  [{ selectable: 2, with_taphold: 1 }, '1:1,b:big', [], '1:1,b:big'],
  [{ with_taphold: 1 }, '3:big', [], 'b:big'],
  [{ with_taphold: 1 }, 'b:big', [1, 3], 'b:1'],
  [{ grid_show_only_selected: 1 }, 'b,2,1', [2], 'b,1'],
  [{ values: 'eval:({ [column.col]: {} })' }, '', ['a'], 'a'],
  [{ values: 'icons' }, 'ion-beer', [], 'ion-beer'],
])('with %j and the stored %j, taps on %j give %j', (column, stored, taps, expected) => {
  const { tap, value } = gridOf(column, stored);
  tap(...taps);
  expect(value()).toBe(expected);
});

test('a new record may start with all tiles', () => {
  const { values } = formOf({ a: { type: 'grid', values: TILES, selectable: 'unlimited', defaultValue: 'all' } });
  expect(values()).toEqual({ a: '1,2,b,12:30' });
});

test.each([
  [
    {},
    [
      ['1', true],
      ['2', true],
      ['2', false],
    ],
  ],
  [
    { trigger_onClick_onInit: false },
    [
      ['2', true],
      ['2', false],
    ],
  ],
  [
    { trigger_onClick_onInit: false, selectable: 'custom' },
    [
      ['2', expect.any($)],
      ['2', expect.any($)],
    ],
  ],
])('with %j the hook hears of %j', (column, heard) => {
  const onClick = vi.fn();
  gridOf({ ...column, onClick }, '1').tap(2, 2);
  expect(onClick.mock.calls.map(([value, , third]) => [value, third])).toEqual(heard);
});

test('fewer tiles than the minimum are neither saved nor left over', () => {
  const { block, tap, value, errors } = gridOf({ selectable: 'unlimited', min_selectable: '2' }, '1');
  expect([value(), errors()]).toEqual([undefined, ['Please select at least 2']]);
  tap(2, 1, 1);
  expect([value(), block('a').find('.error-msg').text()]).toEqual(['1,2', 'Please select at least 2']);
});

test('a double tap offers the variants of a tile, and the next tap drops both', async () => {
  const { tile, tap, value } = gridOf({ with_taphold: 1 });
  tap(3, 3);
  press('Big');
  expect([value(), $('.popover-base').length]).toEqual(['b:big', 0]);
  await vi.waitFor(() => expect(tile(3).hasClass('double-tap-delay')).toBe(false));
  tap(3);
  expect([value(), tile(3).text()]).toEqual(['', 'Beer']);
});

test('the tile of a row runs nothing that the row holds, stays chosen when the row is edited, and goes with it', () => {
  localCache.rooms = [
    { 7: { name: '<img src=x onerror=alert(1)>Loft', sign: 'ion-home' }, 8: { name: 'Bar' } },
    {},
    '',
    '',
  ];
  const open = vi.spyOn(vrel.orm, 'new').mockImplementation(() => {});
  const editable = { localCache_allow_edit: 'rooms', grid_disable_edit: [8] };
  const { tile, tap, value } = gridOf({
    values: 'localCache',
    localCache: 'rooms',
    localCache_icon: 'sign',
    ...editable,
  });
  tap(8);
  expect([$('.popover-base, [onerror]').length, tile(7).find('.ion-home').length]).toEqual([0, 1]);

  tap(7);
  press('Edit');
  expect(open.mock.calls[0].slice(0, 4)).toEqual(['rooms', true, '7', 'Loft']);
  localCache.rooms[0][7].name = 'Attic';
  (open.mock.calls[0][6] as () => void)();
  expect([tile(7).text(), value()]).toEqual(['Attic', '7']);
  (open.mock.calls[0][7] as { onDelete(): void }).onDelete();
  expect([tile(7).length, value()]).toEqual([0, '']);
});

test('the panel of the other tiles keeps them, and goes with its tab and with its form', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { form, block, tap, value } = gridOf({ grid_show_only_selected: 1 }, '2');
  const open = (): void => block('a').find('.grid_btns a')[0].click();
  open();
  tap(1);
  block('a').addClass('displayNone');
  vi.advanceTimersByTime(500);
  expect($('.popover-base')).toHaveLength(0);

  open();
  tap(4);
  expect(value()).toBe('2,1,12:30');
  form.save_container.remove();
  vi.advanceTimersByTime(100);
  expect([$('.popover-base, .kesto-rightclick-overlay').length, vi.getTimerCount()]).toEqual([0, 0]);
});
