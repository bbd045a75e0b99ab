import { expect, test, vi } from 'vitest';
import { follow, whenChanged } from './follow';
import { set } from './observe';

const settled = () => new Promise((done) => setTimeout(done));

test('each row tells of its changes, also of those that its listener makes', async () => {
  const rows = { 1: { sum: 1, isRound: true, tags: [] as string[] }, 2: { sum: 1 } };
  const heard = vi.fn(() => {
    rows[1].isRound = rows[1].sum % 10 === 0;
  });
  const stop = whenChanged(rows, '1', heard);
  Object.assign(rows[1], { sum: 2 });
  Object.assign(rows[1], { sum: 3 });
  rows[2].sum = 2;
  await settled();
  expect(heard).toHaveBeenCalledTimes(2);
  rows[1].tags.push('new');
  await settled();
  expect(heard).toHaveBeenCalledTimes(3);
  rows[1].sum = 3;
  await settled();
  expect(heard).toHaveBeenCalledTimes(3);
  rows[1].sum = 4;
  stop();
  await settled();
  expect(heard).toHaveBeenCalledTimes(3);
});

test('a listener that fails hears of the next change, and so do the others and all instances', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const rows = { 1: { sum: 1 }, 2: { sum: 1 } };
  const [failing, other] = [vi.fn().mockThrow(new Error('no such column')), vi.fn()];
  whenChanged(rows, '1', failing);
  whenChanged(rows, '2', other);
  const element = $('<p v-text="sum">').appendTo(document.body);
  vrel.vue.new(element, rows[2]);
  for (const sum of [2, 3]) {
    rows[1].sum = rows[2].sum = sum;
    await settled();
  }
  expect([failing, other].map(({ mock }) => mock.calls.length)).toEqual([2, 2]);
  expect(element.text()).toBe('3');
  error.mockRestore();
});

test('who writes into a row while it draws follows only what it reads', async () => {
  const rows: Record<string, Record<string, number>> = { 1: { sum: 1, stock: 5 } };
  const heard = vi.fn();
  whenChanged(rows, '1', heard);
  const draw = vi.fn((row: Record<string, number>) => set(row, 'tax', row.sum / 10));
  follow(rows[1], draw);
  rows[1].stock = 4;
  await settled();
  set(rows[1], 'tip', 2);
  await settled();
  expect([draw, heard].map(({ mock }) => mock.calls.length)).toEqual([1, 2]);
  rows[1].sum = 2;
  await settled();
  expect(draw).toHaveBeenCalledTimes(2);
});
