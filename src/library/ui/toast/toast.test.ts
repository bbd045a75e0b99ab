import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { toast } = vrel;
const texts = () => Array.from($('.kesto-toast-title'), (title) => title.textContent).join(' ');

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  toast.closeAll();
  vi.useRealTimers();
});

test.each<[how: string, closed: number, leave: (notice: JQuery) => unknown]>([
  ['by itself', 1, () => vi.advanceTimersByTime(2000)],
  ['by a tap', 1, (notice) => notice.find('.kesto-toast-title').trigger('click')],
  ['by its mark', 1, (notice) => notice.find('button').trigger('click').trigger('click')],
  ['when closed', 1, (notice) => toast.close(notice)],
  ['with all others', 0, () => toast.closeAll()],
])('a toast goes %s', (_how, closed, leave) => {
  const onClosed = vi.fn();
  leave(toast.new('Hello', '', undefined, '', null, '', onClosed));
  vi.advanceTimersByTime(5000);
  expect([$('.kesto-toasts').length, onClosed.mock.calls.length]).toEqual([0, closed]);
});

test.each([
  [100, ''],
  [-100, ''],
  [40, 'Hello'],
])('a toast that is dragged by %i px leaves "%s"', (distance, left) => {
  const notice = toast.new('Hello', '', '', '', false);
  notice.trigger($.Event('pointerdown', { pageX: 200 }));
  for (const type of ['pointermove', 'pointerup']) notice.trigger($.Event(type, { pageX: 200 + distance }));
  vi.advanceTimersByTime(200);
  expect([texts(), notice[0].style.transform]).toEqual([left, left ? '' : `translateX(${distance}px)`]);
});

test('a toast waits while it is read, and may stay for good', () => {
  toast.new('Read', null).trigger('pointerenter');
  toast.new('Stay', '', '', '', false, '', null, false, false).find('.kesto-toast-title').trigger('click');
  vi.advanceTimersByTime(60_000);
  expect(texts()).toBe('Read Stay');
  expect($('.kesto-toast-icon')).toHaveLength(1);
  $('.kesto-toaster').first().trigger('pointerleave');
  vi.advanceTimersByTime(2200);
  expect(texts()).toBe('Stay');
  toast.new('Next', '', '', '', 1000, '', null, true);
  expect(texts()).toBe('Next');
});

test('saving ends in "Saved"', () => {
  toast.templates.start_saving();
  toast.templates.stop_saving();
  expect(texts()).toBe('Saved');
  vi.advanceTimersByTime(3000);
  expect(texts()).toBe('');
});

test('nothing shows while toasts are switched off', () => {
  toast.disable();
  toast.disable();
  toast.templates.copied();
  expect(toast.templates.start_saving()).toBe(undefined);
  toast.enable();
  toast.templates.copied();
  expect(texts()).toBe('Copied');
});
