import { expect, test, vi } from 'vitest';

test('a text is typed sign by sign, in place of what was there', () => {
  vi.useFakeTimers();
  const input = $('<input value="old">');
  vrel.animate.text(input, '🍋!');
  expect(input.val()).toBe('');
  vi.advanceTimersToNextTimer();
  expect(input.val()).toBe('🍋');
  vi.advanceTimersByTime(400);
  expect([input.val(), vi.getTimerCount()]).toEqual(['🍋!', 0]);
});
