import { expect, test, vi } from 'vitest';

const { css } = vrel;

test('a sheet replaces the one with the same id', () => {
  css.new('a {}', '12');
  css.new('b {}', 12);
  css.new('c {}');
  expect([...document.querySelectorAll('body style')].map((style) => style.textContent)).toEqual(['b {}', 'c {}']);
});

test('a sheet leaves with what it styles', () => {
  vi.useFakeTimers();
  const isAlive = vi.fn(() => true);
  css.new('a {}', 'frame', isAlive);
  vi.advanceTimersByTime(900);
  expect($('#frame')).toHaveLength(1);
  isAlive.mockReturnValue(false);
  vi.advanceTimersByTime(300);
  expect($('#frame')).toHaveLength(0);
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});

test('takes declarations and classes away', () => {
  const element = $('<i style="color:red;top:0" class="fade fadeIn red">');
  expect(css.removeCSS(element, ['color'])).toEqual(['top:0']);
  expect(css.removeClass('fade', element)).toBe(element);
  expect(element.attr('class')).toBe('fadeIn red');
  css.removeClass('fade', element, true);
  expect(element.attr('class')).toBe('red');
});
