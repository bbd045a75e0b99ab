import { beforeEach, expect, test, vi } from 'vitest';
import { press, stackEntries } from '../../../journeys/support/unit/stacked';
import { guardPresses } from './guard-presses';

let scrolled = 0;

beforeEach(() => {
  vi.useFakeTimers();
  scrolled = 0;
  stackEntries(() => scrolled);
  return () => {
    vi.restoreAllMocks();
    vi.useRealTimers();
  };
});

test.each<[what: string, before: string, after: string, pressed: string, counts: boolean, how?: object]>([
  ['another one has just stood there', 'ab', 'b', 'b', false],
  ['a new one has come in its place', 'ab', 'xab', 'x', false],
  ['another one stood there before', 'ab', 'b', 'b', true, { wait: 400 }],
  ['a keyboard presses it', 'ab', 'b', 'b', true, { detail: 0 }],
  ['the browser has scrolled to keep it in its place', 'ab', 'b', 'b', true, { scrolls: -100 }],
  ['people have scrolled to it', 'ab', 'abc', 'b', true, { scrolls: 100 }],
  ['people have scrolled to it within the list', 'ab', 'abc', 'b', true, { scrollsWithin: 100 }],
  ['it stays', 'ab', 'a', 'a', true],
  ['nothing stood there', 'a', 'ab', 'b', true],
])('%s: from %s to %s, a press on %s counts: %s', (_what, before, after, pressed, counts, how) => {
  const { wait = 0, detail = 1, scrolls = 0, scrollsWithin = 0 } = { ...how } as Record<string, number | undefined>;
  const list = $('<div>').appendTo(document.body);
  for (const ids of [before, after]) {
    guardPresses(list[0]);
    list.html([...ids].map((id) => `<p data-id="${id}"></p>`).join(''));
    if (ids === before) vi.advanceTimersByTime(50); // until it is painted
  }
  scrolled += scrolls;
  list[0].scrollTop = scrollsWithin;
  vi.advanceTimersByTime(wait);
  expect(press(list.children(`[data-id="${pressed}"]`)[0], detail)).toBe(counts);
});
