import { afterEach, expect, test, vi } from 'vitest';

const { scale } = vrel.helpers;

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a page keeps the width that it was designed for', () => {
  vi.useFakeTimers();
  vi.stubGlobal('innerWidth', 1200);
  expect(scale('#page')).toEqual({ scale: 1, scaleString: '' });
  expect(vi.getTimerCount()).toBe(0);

  vi.stubGlobal('innerWidth', 300);
  const { scale: factor, scaleString } = scale('#page');
  expect(factor).toBe(0.8);
  const page = $('<div id="page">').attr({ style: scaleString, 'data-s': factor }).appendTo(document.body);
  vi.stubGlobal('innerWidth', 750);
  vi.advanceTimersByTime(1500);
  expect([page.css('transform'), page.css('width'), page.attr('data-s')]).toEqual(['scale(2)', '375px', '2']);
  vi.stubGlobal('innerWidth', 1180);
  vi.advanceTimersByTime(1500);
  expect([page[0].style.transform, page[0].style.width, page.attr('data-s')]).toEqual(['', '', '1']);
  page.remove();
  vi.advanceTimersByTime(1500);
  expect(vi.getTimerCount()).toBe(0);
});
