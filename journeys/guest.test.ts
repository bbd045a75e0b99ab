/*
 * Walks through the guests' app as a guest would and checks what its pages list. visitApp opens
 * the app and returns the page with helpers such as `names`, `title` and `open`. The app draws at
 * its own pace after each step, so the tests poll these readers until they show what is expected,
 * and only then go on. Where a test reads `failures`, it does so last, so that the whole visit
 * counts.
 */
import { expect, test } from 'vitest';
import { barriersOn } from './support/barriers';
import { skipSlides, visitApp } from './support/guest';

/**
 * What the start page lists, in this order. Seeing it also tells a test that the start page is
 * drawn.
 */
const OFFERS = ['Restaurant', 'Room service', 'Experiences'];

test('on a phone the slides come first, once; then the guest finds a dish and the way back', async () => {
  const { page, names, open, back, title, element, failures } = await visitApp();
  // Only the active slide is searched, so the second click waits until the slide with that button
  // has moved in.
  for (const button of ['Next', 'To the menu']) await page.locator('.swiper-slide-active').getByText(button).click();
  await expect.poll(names).toEqual(OFFERS);
  expect(await page.title()).toBe('Harbour Kitchen');

  await open('Restaurant');
  await expect.poll(title).toBe('Restaurant');
  await expect.poll(names).toContain('Mains');
  // Asked only after Mains is listed, since a page not yet drawn would lack this name too.
  expect(await names()).not.toContain('For regulars');
  await open('Mains');
  await expect.poll(names).toEqual(['Harbour burger', 'Saffron risotto']);
  expect(await element('articles', 503).innerText()).toMatch(/21\.50.*17\.90/s);
  expect(await element('articles', 504).innerText()).toContain('19.00');
  await page.goBack();
  await expect.poll(title).toBe('Restaurant');

  await open('Starters');
  await open('Fish soup');
  const details = page.locator('.vrelModal');
  await expect.poll(() => details.innerText()).toContain('Contains fish and gluten.');
  await details.getByText('Cancel').click();
  await expect.poll(() => details.count()).toBe(0);
  await back();
  await expect.poll(title).toBe('Restaurant');
  // After the app's own way back from Starters, a single step in the browser's history has to lead
  // from Restaurant to the offers.
  await page.goBack();
  await expect.poll(names).toEqual(OFFERS);

  await page.reload();
  await expect.poll(names).toEqual(OFFERS);
  expect(failures).toEqual([]);
});

test('the title of a new page has the ring of the focus only for the keyboard', async () => {
  const { page, element } = await visitApp({ before: skipSlides });
  const ring = (name: string) =>
    page.getByRole('heading', { name, level: 1 }).evaluate((title) => {
      // Gives false while the title lacks the focus, so 'none' proves both that it has the focus
      // and that no ring is drawn.
      return title === document.activeElement && getComputedStyle(title).outlineStyle;
    });
  await element('offers', 5).tap();
  await expect.poll(() => ring('Restaurant')).toBe('none');
  await element('categories', 51).tap();
  await expect.poll(() => ring('Starters')).toBe('none');
  await page.goBack();
  await element('categories', 52).press('Enter');
  await expect.poll(() => ring('Mains')).toBe('solid');
});

test('a second visit shows the same without the realtime database', async () => {
  const { page, names, open, servers, platform, failures } = await visitApp({ screen: 'desktop' });
  await expect.poll(names).toEqual(OFFERS);
  await expect.poll(() => page.evaluate(() => whitelabel.data.hotel_data.hkDemo01.qr)).toBe('app?pub=hkDemo01:::31');
  // The reload below has to live on what is stored here. If the server went down earlier, there
  // might be nothing to show.
  await page.waitForFunction(() => vrel.forage.exists('whitelabel'));
  await servers.post('__fault', { down: true, port: platform.hostedPort });
  await page.reload();
  await expect.poll(names).toEqual(OFFERS);
  await open('Restaurant');
  await expect.poll(names).toContain('Starters');
  expect(failures).toEqual([]);
});

test.each<[name: string, app: string, path: string, names: string[], message?: string]>([
  ['a public link', 'demo', '/?pub=hkDemo01:::32', ["Members' table", 'Starters']],
  ['a code on a table', 'demo', '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52', ['Harbour burger', 'Saffron risotto']],
  ['a code for a protected category', 'demo', '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=54', ['Starters']],
  ['an unknown view', 'demo', '/?pub=hkDemo01:::77', OFFERS, 'View not found or disabled.'],
  ['a view of another app', 'demo', '/?pub=mbDemo02:::61', OFFERS, 'View not found or disabled.'],
])('%s shows something sensible, also at the next visit', async (_name, app, path, expected, message) => {
  const { page, names, popup, isLoading, failures } = await visitApp({ app, path, screen: 'desktop' });
  // The reload at the end of the first round makes the second visit, which must show the same.
  // Other names may be listed too, but a popup may stand there only where a message is expected.
  for (const _visit of [1, 2]) {
    await expect.poll(names).toEqual(expect.arrayContaining(expected));
    if (message) await expect.poll(() => popup.innerText()).toContain(message);
    expect([await popup.count(), await isLoading()]).toEqual([message ? 1 : 0, false]);
    await page.reload();
  }
  expect(failures).toEqual([]);
});

test('pictures that were missed without a line come when it is back', async () => {
  const { page, names, open } = await visitApp({ screen: 'desktop' });
  await expect.poll(names).toEqual(OFFERS);
  await page.waitForFunction(() => globalThis.$DEFERRED?.deferred);
  await page.context().setOffline(true);
  // The wait starts before the step that causes the event, which could otherwise pass unheard. The
  // same goes for `come` below.
  const missed = page.waitForEvent('requestfailed', (request) => request.url().endsWith('starters.svg'));
  await open('Restaurant');
  await missed;
  const come = page.waitForEvent('requestfinished', (request) => request.url().endsWith('starters.svg'));
  // Nothing is pressed or reloaded after this: the page has to ask for the picture again by
  // itself.
  await page.context().setOffline(false);
  await come;
});

test('an address without an app says so', async () => {
  const { page, isLoading } = await visitApp({ app: 'nobody' });
  await expect.poll(() => page.locator('body').innerText()).toContain('Kesto-App not found');
  expect(await isLoading()).toBe(false);
});

test('an embedded app leaves its bars out, and can be read on the colour of the page around it', async () => {
  const { page, names } = await visitApp({ screen: 'desktop', path: '/?no-header&no-social=1&bg=black' });
  await expect.poll(names).toEqual(OFFERS);
  const looks = await page.evaluate(() => [
    ...$('.kesto-element-headers, .kesto-element-bars').map((_index, bar) => getComputedStyle(bar).display),
    ...$('body, #main, #content').map((_index, ground) => getComputedStyle(ground).backgroundColor),
  ]);
  // Two bars are hidden, and body, #main and #content are black. A further bar would make the list
  // longer and fail as well.
  expect(looks).toEqual(['none', 'none', ...Array(3).fill('rgb(0, 0, 0)')]);
  expect(await barriersOn(page)).toEqual([]);
});

// An address, an address as the fallback of var(), and a colour with an opening comment, which
// would swallow the styles after it. None of them may turn up in a style element.
test.each(['url(//other.localhost/p.png)', 'var(--none,url(//other.localhost/p.png))', 'red/*'])(
  'the ground is a colour, and not %s',
  async (ground) => {
    const { page, names } = await visitApp({ screen: 'desktop', path: `/?bg=${encodeURIComponent(ground)}` });
    await expect.poll(names).toEqual(OFFERS);
    expect(await page.evaluate(() => $('style').text())).not.toContain(ground);
  },
);
