import { beforeEach, expect, test, vi } from 'vitest';
import { chooseCluster, fillPage } from './defaults';

beforeEach(() => localStorage.clear());

test('the page keeps what it has when the library brings the defaults again', () => {
  const page: Record<string, any> = { localCache: { articles: {} }, qk_startLang: '' };
  const { localCache } = page;
  fillPage(page);
  expect(page).toMatchObject({ qk_startLang: 'en', languages: { activeLang: 'en' }, app: { station_sound: true } });
  expect(page.localCache).toBe(localCache);
});

test('the flag of the installed app goes by two names', () => {
  const page = window as Record<string, any>;
  page.isCordovaApp = true;
  expect([isDeviceApp, page.isCordovaApp]).toEqual([true, true]);
  isDeviceApp = false;
  expect(page.isCordovaApp).toBe(false);
});

test('a browser draws the id of its device once', () => {
  const [page, nextPage]: Record<string, any>[] = [{}, {}];
  fillPage(page);
  fillPage(nextPage);
  expect(page.device.uuid).toMatch(/^BROW-\w{16}$/);
  expect(nextPage.device).toEqual(page.device);
});

test.each([
  [null, 'eu1'],
  ['sp1', 'eu1'],
  ['us1', 'us1'],
])('files from the cluster %s come from %s', (stored, expected) => {
  if (stored) localStorage.setItem('localUser.bestLocation', stored);
  chooseCluster();
  expect(localStorage.getItem('localUser.bestLocation')).toBe(expected);
});

test('a sound has one player, and plays anew each time', () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue();
  for (const method of ['pause', 'load'] as const)
    vi.spyOn(HTMLMediaElement.prototype, method).mockImplementation(() => {});
  sounds.add('order', 12);
  sounds.add('order', '13', true);
  sounds.play('order');
  expect(play).toHaveBeenCalledTimes(2);
  expect([...document.querySelectorAll('source')].map((source) => source.getAttribute('src'))).toEqual([
    '/app/media/sound/13.wav',
  ]);
  vi.restoreAllMocks();
});
