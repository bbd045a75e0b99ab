import { afterEach, beforeEach, expect, test, vi } from 'vitest';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
  document.body.removeAttribute('data-platform');
  globalThis.$isDisturbing = false;
});

test.each<[name: string, open: () => unknown]>([
  ['a dialog', () => vrel.modal.new('Menu')],
  ['a popup', () => vrel.popup.classic('Failed')],
  ['a toast', () => vrel.toast.new('Saved')],
  ['an old popup', () => $(document.body).append('<div class="PopUp">')],
  ['a subheader', () => $(document.body).append('<div class="subheader">')],
  ['a panel within the page', () => $(document.body).append('<p><i class="slideUp">')],
])('%s covers the screen', (_name, open) => {
  expect(disturbing()).toBe(false);
  open();
  expect(disturbing()).toBe(true);
});

test('some covers count only now and then', () => {
  document.body.innerHTML = '<div class="kesto-toaster"></div><div class="main splashed"></div>';
  expect(disturbing(false, true)).toBe(false);
  document.body.dataset.platform = 'mobile';
  expect(disturbing(false, true)).toBe(true);
  document.body.innerHTML = '<div class="vrelModal" aria-hidden="false" data-social-bar="basket">';
  expect([disturbing(), disturbing(true)]).toEqual([true, false]);
});

test('a question of the system and a login cover the screen too', () => {
  globalThis.$isDisturbing = true;
  expect(disturbing()).toBe(true);
  globalThis.$isDisturbing = false;
  login.loggin_in = true;
  expect(disturbing()).toBe(true);
  login.loggin_in = false;
  expect(disturbing()).toBe(false);
});

test('work waits for a free screen, one behind the other and on one timer', () => {
  const [first, second] = [vi.fn(() => $(document.body).append('<div class="PopUp">')), vi.fn()];
  document.body.innerHTML = '<div class="subheader">';
  onStopDisturbing(first);
  onStopDisturbing(second);
  vi.advanceTimersByTime(10_000);
  expect(first).not.toHaveBeenCalled();
  expect(vi.getTimerCount()).toBe(1);
  $('.subheader').remove();
  vi.advanceTimersByTime(10_000);
  expect(first).toHaveBeenCalledTimes(1);
  expect(second).not.toHaveBeenCalled();
  $('.PopUp').remove();
  vi.advanceTimersByTime(500);
  expect(second).toHaveBeenCalledTimes(1);
  expect(vi.getTimerCount()).toBe(0);
});

test('on a free screen work starts within one to two seconds', () => {
  const works = Array.from({ length: 20 }, () => vi.fn());
  for (const work of works) onStopDisturbing(work);
  vi.advanceTimersByTime(999);
  for (const work of works) expect(work).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1001);
  for (const work of works) expect(work).toHaveBeenCalledTimes(1);
});
