import { afterEach, expect, test } from 'vitest';

const { cacheImage } = vrel.play.helpers;
const STORED = 'https://firebasestorage.googleapis.com/o/soup.png';
const PROXIED = `${options.uri.wp}tktuq-cvqt-jdkjt?wlnqusj-cjzg-jziad-fyhxp&stream=0&url=${encodeURIComponent(STORED)}`;
const KNOWN = 'https://pictures.example/known.png';
const passThrough = { ...ImgCache };

afterEach(() => {
  Object.assign(globalThis, { isDeviceApp: false, platform: 'BROWSER' });
  Object.assign(ImgCache, passThrough);
});

test('a browser shows the picture itself', () => {
  expect([cacheImage(STORED), cacheImage(`url(${STORED})`), cacheImage('')]).toEqual([STORED, `url(${STORED})`, '']);
});

test('the app shows the copy on the device, and makes one for the next time', () => {
  const copied: string[] = [];
  Object.assign(globalThis, { isDeviceApp: true, platform: 'ANDROID' });
  Object.assign(ImgCache, {
    ready: true,
    getCachedFileURL: (source: string, found: (url: string) => void, missing: () => void) =>
      source === KNOWN ? found('file:///1.png') : missing(),
    cacheFile: (source: string) => copied.push(source),
  });
  expect(cacheImage(`url("${KNOWN}")`)).toBe('url("file:///1.png")');
  expect([cacheImage(STORED), cacheImage(KNOWN, true)]).toEqual([STORED, KNOWN]);
  for (const drawn of ['linear-gradient(red, blue)', 'url(data:image/png;base64,AA)']) cacheImage(drawn);
  expect(copied).toEqual([STORED]);
});

test('iOS loads stored files through the platform, once an app has asked for it', () => {
  Object.assign(globalThis, { isDeviceApp: true, platform: 'IOS' });
  expect(cacheImage(STORED)).toBe(STORED);
  whitelabel.connect = { kesto_ios_file_proxy: 1 };
  expect([cacheImage(STORED), cacheImage('/soup.png')]).toEqual([PROXIED, '/soup.png']);
  whitelabel.connect = {};
  expect(cacheImage(STORED)).toBe(PROXIED);
  globalThis.platform = 'ANDROID';
  expect(cacheImage(STORED)).toBe(STORED);
});
