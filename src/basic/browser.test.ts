import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.restoreAllMocks();
  isDeviceApp = false;
  platform = null;
});

const TESTS = { isFirefox, isEdge, isIEold, isIEnew, isInternetExplorer, isMobileSafari };

test.each<[name: string, userAgent: string, holds: (keyof typeof TESTS)[], os: typeof platform | undefined]>([
  ['Firefox', 'Mozilla/5.0 (X11; Linux x86_64; rv:140.0) Gecko/20100101 Firefox/140.0', ['isFirefox'], undefined],
  ['no browser', 'Firefox', [], undefined],
  [
    'Safari on a phone',
    'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148 Safari/604.1',
    ['isMobileSafari'],
    'IOS',
  ],
  ['Chrome on a phone', 'Mozilla/5.0 (Linux; Android 15) AppleWebKit/537.36 Chrome/140.0 Mobile', [], 'ANDROID'],
  ['the old Edge', 'Mozilla/5.0 (Windows NT 10.0) AppleWebKit/537.36 Safari/537.36 Edge/18.1', ['isEdge'], undefined],
  ['Internet Explorer 9', 'Mozilla/5.0 (compatible; MSIE 9.0)', ['isIEold', 'isInternetExplorer'], undefined],
  [
    'an old Microsoft phone',
    'Mozilla/5.0 (Windows Phone 8.1; Trident/7.0; IEMobile/11.0) like iPhone OS 7_0 AppleWebKit/537',
    ['isIEnew', 'isInternetExplorer', 'isMobileSafari'],
    undefined,
  ],
])('knows %s by its user agent', (_name, userAgent, holds, os) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent);
  const names = Object.entries(TESTS).flatMap(([name, is]) => (is() ? name : []));
  expect(names.sort()).toEqual([...holds].sort());
  expect(getMobileOS()).toBe(os);
});

test('the installed app knows its system from the shell', () => {
  isDeviceApp = true;
  platform = 'IOS';
  expect([getMobileOS(), isMobileAppIOS()]).toEqual(['IOS', true]);
});

test.each([
  [479, [true, true, false]],
  [480, [false, true, false]],
  [768, [false, true, false]],
  [1024, [false, false, false]],
  [1025, [false, false, true]],
])('at %d pixels', (width, sizes) => {
  vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(width);
  expect([isMobileSize(), isTabletSize(), isDesktop()]).toEqual(sizes);
});
