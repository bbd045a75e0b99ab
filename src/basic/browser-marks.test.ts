import { afterEach, expect, test, vi } from 'vitest';
import { markBrowser } from './browser-marks';

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const SAFARI = 'Version/17.4 Safari/605.1.15';
test.each([
  ['Macintosh; Intel Mac OS X 10_15_7', `AppleWebKit/605.1.15 (KHTML, like Gecko) ${SAFARI}`, 'Safari'],
  ['X11; Linux x86_64', 'AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0.0.0 Safari/537.36', undefined],
])('%s: %s', (system, engine, expected) => {
  delete document.documentElement.dataset.browser;
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(`Mozilla/5.0 (${system}) ${engine}`);
  markBrowser();
  expect(document.documentElement.dataset.browser).toBe(expected);
});

test('Firefox gets scrollbars of our own, also on what comes later', () => {
  vi.useFakeTimers();
  const customScrollbar = vi.fn((selector: string) => $(selector).addClass('vrel-ps-init'));
  Object.assign(vrel.plugins, { customScrollbar });
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (X11; rv:126.0) Gecko/20100101 Firefox/126.0');
  markBrowser();
  expect(document.body.dataset.browser).toBe('firefox');
  const modal = $('<div class="vrelModal"><div class="vrelModal-wrap"></div></div>').appendTo(document.body);
  vi.advanceTimersByTime(2000);
  expect(modal.children().hasClass('vrel-ps-init')).toBe(true);
  expect(customScrollbar).toHaveBeenCalledTimes(1);
});
