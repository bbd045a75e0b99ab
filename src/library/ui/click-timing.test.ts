import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { didStopSameAction, doubleClick } = vrel.plugins;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a burst of calls runs the action once, after the last of them', () => {
  const [save, search] = [vi.fn(), vi.fn()];
  for (let call = 0; call < 3; call++) {
    didStopSameAction('save', 2, save);
    vi.advanceTimersByTime(500);
  }
  didStopSameAction('search', 1, search);
  vi.advanceTimersByTime(1499);
  expect([save.mock.calls.length, search.mock.calls.length]).toEqual([0, 1]);
  vi.advanceTimersByTime(1);
  expect(save).toHaveBeenCalledTimes(1);
});

test.each([
  ['one click', [0], 'single'],
  ['two quick clicks', [0, 100], 'double'],
  ['three quick clicks', [0, 100, 100], 'double double'],
  ['two slow clicks', [0, 300], 'single single'],
])('%s', (_name, pauses, expected) => {
  const seen: string[] = [];
  for (const pause of pauses) {
    vi.advanceTimersByTime(pause);
    doubleClick(
      () => void seen.push('double'),
      () => void seen.push('single'),
    );
  }
  vi.advanceTimersByTime(300);
  expect(seen.join(' ')).toBe(expected);
});
