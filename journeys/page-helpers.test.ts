import { expect, test } from 'vitest';
import { openPlainPage } from './support/plain-page';

test('imported scripts run only when they match their digest', async () => {
  const { page } = await openPlainPage();
  const runs = (file: string, version: string) =>
    page.evaluate(
      ([file, version]) =>
        new Promise((done) => {
          Object.assign(window, { modal: undefined });
          const options = { namespace: '/app/script/', version, loader: false };
          vrel.import(options, [file], () => done('modal' in window && !!window.modal));
        }),
      [file, version],
    );
  expect(await runs('custom2/modals.js', 'first')).toBe(true);
  expect(await runs('/custom2/modals.js', 'first')).toBe(true);
  await page.route('**/modals.js?second', (route) => route.fulfill({ body: 'window.modal = 1' }));
  await page.route('**/unlisted.js?*', (route) => route.fulfill({ body: 'window.modal = 1' }));
  expect(await runs('custom2/modals.js', 'second')).toBe(false);
  expect(await runs('unlisted.js', 'first')).toBe(false);
});

test('a link opens a window that does not reach the app', async () => {
  const { page, origin } = await openPlainPage();
  const opened = page.context().waitForEvent('page');
  await page.evaluate((url) => external(url), `${origin}/app/integrity.json`);
  expect(await (await opened).evaluate(() => [location.pathname, opener])).toEqual(['/app/integrity.json', null]);
});

test('pictures are stretched, and clipped to round corners', async () => {
  const { page } = await openPlainPage();
  const [size, corner, middle] = await page.evaluate(async () => {
    const content = await new Promise<string>((done) => getUriFromImage('/app/media/image/harbour.png', done));
    const [picture] = await new Promise<any[]>((done) =>
      resizeBase64Img(`data:image/png;base64,${content}`, 60, 30, 10).then((...results) => done(results)),
    );
    await picture.decode();
    const context = document.createElement('canvas').getContext('2d') as CanvasRenderingContext2D;
    context.drawImage(picture, 0, 0);
    const opacity = (x: number, y: number) => context.getImageData(x, y, 1, 1).data[3];
    return [[picture.width, picture.height], opacity(0, 0), opacity(30, 15)];
  });
  expect({ size, corner, middle }).toEqual({ size: [60, 30], corner: 0, middle: 255 });
  const ofBroken = () => new Promise((done) => resizeBase64Img('data:,soup', 60, 30).fail(() => done('failed')));
  expect(await page.evaluate(ofBroken)).toBe('failed');
});

test('a box scrolls at once to the target, a page smoothly to a place below its header', async () => {
  const { page } = await openPlainPage();
  const result = await page.evaluate(() => {
    const box = $('<div style="position: absolute; top: 50px; width: 90px; height: 90px; overflow: auto">');
    const target = $('<p>').height(800);
    box.append($('<div>').height(300), target).appendTo(document.body);
    box.scrollTo(target, 1000, 20);
    const top = target[0].getBoundingClientRect().top - box[0].getBoundingClientRect().top;
    return { top, overflown: [box, target, $()].map((element) => element.overflown()) };
  });
  expect(result).toEqual({ top: 20, overflown: [true, false, false] });

  const below = await page.evaluate(async () => {
    const target = $('<p style="position: absolute; top: 3000px; margin: 0; width: 9px; height: 2000px">').appendTo(
      document.body,
    );
    await $('html').scrollToNew(target, 50, 30).promise();
    return target[0].getBoundingClientRect().top;
  });
  expect(below).toBe(80);
});

test('the page opens again with a changed parameter', async () => {
  const { page, origin } = await openPlainPage();
  await page.goto(`${origin}/?name=A%26B&b=2#top`);
  await page.evaluate(() => putUrlParameter('b', 5));
  await page.waitForURL(`${origin}/?name=A%26B&b=5`);
});
