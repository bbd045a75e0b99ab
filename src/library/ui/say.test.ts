import { expect, test, vi } from 'vitest';
import { heard } from '../../../journeys/support/unit/heard';

test('changes are said one after the other in a region that lasts, and go again', () => {
  vi.useFakeTimers();
  vrel.say('Added');
  const region = $('body > [role=status]');
  expect([region.length, heard()]).toEqual([1, []]);
  vi.advanceTimersByTime(100);
  vrel.say('A-7: <b>Running');
  vi.advanceTimersByTime(100);
  expect(heard()).toEqual(['Added', 'A-7: <b>Running']);
  vi.advanceTimersByTime(5000);
  expect([$('body > [role=status]')[0], heard()]).toEqual([region[0], []]);
});
