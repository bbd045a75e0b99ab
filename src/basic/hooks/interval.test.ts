/*
 * Runs repeated tasks on fake timers and counts their calls, to check when a task ends and which
 * one holds a name.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const isRunning = (): boolean => 'task' in (window.$KESTO_GLOBAL_INTERVALS ?? {});

const fails = () => {
  throw new Error('no');
};

// Answers are used up one by one, and the last one repeats. The limit is checked after a run, so
// even 0 allows one.
test.each<[title: string, answers: (() => unknown)[], maxRuns: number | undefined, runs: number]>([
  ['until the task returns something else than true', [() => true, () => true, () => 1], undefined, 3],
  ['at most as often as asked', [() => true], 3, 3],
  ['once when it may not run at all', [() => true], 0, 1],
  ['through failures, which count as runs', [() => true, fails], 4, 4],
])('a task repeats %s', (_title, answers, maxRuns, runs) => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const task = vi.fn(() => (answers.length > 1 ? answers.shift() : answers[0])?.());
  kesto_create_global_interval('task', task, null, false, maxRuns);
  // A period of null means the default of 1500 ms, so nothing has run yet.
  vi.advanceTimersByTime(1499);
  expect(task).not.toHaveBeenCalled();
  // Time enough for 14 runs, so a lower count shows that the task was stopped.
  vi.advanceTimersByTime(20_000);
  expect(task).toHaveBeenCalledTimes(runs);
  expect(isRunning()).toBe(false);
  expect(log.mock.calls.length).toBeLessThanOrEqual(1);
  log.mockRestore();
});

test('a name stands for one task: the newest, or the oldest when it is to be kept', () => {
  const [first, second, third] = [vi.fn(() => true), vi.fn(() => true), vi.fn(() => true)];
  kesto_create_global_interval('task', first, 100);
  kesto_create_global_interval('task', second, 100, true);
  kesto_create_global_interval('task', third, 100, true, '', true);
  // The second task ran at once and then at 100 and 200 ms, which makes three. The third was
  // turned away before its own immediate run.
  vi.advanceTimersByTime(200);
  expect([first, second, third].map((task) => task.mock.calls.length)).toEqual([0, 3, 0]);
});
