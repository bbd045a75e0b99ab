import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { skipSlides, visitApp } from './support/guest';
import { startJourney } from './support/open-app';

async function openStart(screen: 'phone' | 'desktop') {
  const { page, origin } = await startJourney({ screen });
  await page.goto(origin);
  await page.waitForSelector('.kesto-element-offers, .kesto-element-splash-buttons');
  await page.evaluate(() => {
    vrel.platforms.mobile.temp_data.content.slidesFinished = 'skipSlides';
    vrel.plugins.swiper.home();
  });
  await page.waitForSelector('.swiper-slide-active .kesto-element-offers');
  return page;
}

const box = (page: Page, selector: string) =>
  page.evaluate((found) => {
    const { top, bottom, height } = document.querySelector(found)?.getBoundingClientRect() ?? new DOMRect();
    return { top, bottom, height };
  }, selector);

const bottomRoom = (page: Page) =>
  page.evaluate(() => {
    const toast = vrel.toast.new('Ready', '', 'wl');
    const room = innerHeight - toast.closest('.kesto-toasts')[0].getBoundingClientRect().bottom;
    toast.remove();
    return room;
  });

test('on a phone the bars stand around the page, and Back takes the place of the menu', async () => {
  const page = await openStart('phone');
  const header = await box(page, '.kesto-element-headers');
  const bar = await box(page, '.kesto-element-bars');
  expect([header.top, bar.bottom]).toEqual([0, 844]);
  await expect.poll(async () => (await box(page, '.swiper-slide-active #content')).top).toBe(header.bottom - 1);
  expect(await bottomRoom(page)).toBeGreaterThan(bar.height);
  await page.waitForSelector('[data-designer="bar_bottom_bar_home"][aria-current]');

  const [menu, back] = ['menu_icon', 'back_container'].map((part) => page.locator(`[data-designer="${part}"]`));
  expect([await menu.isVisible(), await back.isVisible()]).toEqual([true, false]);
  await page.locator('.swiper-slide-active .kesto-element-offers').first().click();
  await back.click();
  await menu.click();
  await page.waitForSelector('#menu:not(.hidden)');
});

interface Place {
  defaultType: 'bottom_bar' | 'top_bar';
  defaultSide?: 'left' | 'middle' | 'right';
}

/** A plug-in offers customers further entries, in the bottom bar or on one side of the header. */
const withEntries =
  (...places: Place[]) =>
  async (page: Page) => {
    await skipSlides(page);
    await page.addInitScript((places) => {
      document.addEventListener('DOMContentLoaded', () => {
        for (const [index, options] of places.entries())
          kesto_extend_bottom_top_profile(
            `flag${index}`,
            'ion-flag',
            'Reservations',
            false,
            false,
            '',
            () => {},
            options,
          );
      });
    }, places);
  };

test('on a phone all entries are in reach, and the logo gives way to them', async () => {
  const sides = ['left', 'middle', 'right'] as const;
  const places = sides.map((defaultSide): Place => ({ defaultType: 'top_bar', defaultSide }));
  const inBar = Array<Place>(4).fill({ defaultType: 'bottom_bar' });
  const { page, names } = await visitApp({ before: withEntries(...places, ...inBar) });
  await expect.poll(names).toContain('Restaurant');
  const last = await page.locator('.kesto-element-bars-entry').filter({ visible: true }).last().boundingBox();
  expect(last && last.x + last.width).toBeLessThanOrEqual(390);
  const parts = page.locator('.kesto-element-headers').locator('img, [data-designer=menu_icon], [class$=entry]');
  const edges = await parts.filter({ visible: true }).evaluateAll((found) =>
    found.flatMap((part) => {
      const { left, right } = part.getBoundingClientRect();
      return [left, right];
    }),
  );
  expect(edges).toHaveLength(12);
  expect(edges).toEqual([...edges].sort((a, b) => a - b));
});

test('in the header, the words of many entries go below their icons and stay whole', async () => {
  const inBar: Place = { defaultType: 'bottom_bar' };
  const { page, names } = await visitApp({ screen: 'desktop', before: withEntries(inBar, inBar) });
  await expect.poll(names).toContain('Restaurant');
  const words = page.locator('.kesto-element-bars-entry > span').filter({ visible: true });
  const cutOff = () => words.evaluateAll((found) => found.filter((word) => word.scrollWidth > word.clientWidth).length);
  const isBelow = async () =>
    (await box(page, '[data-designer=bar_flag0] > span')).top >=
    (await box(page, '[data-designer=bar_flag0] > i')).bottom;
  await expect.poll(async () => [await words.count(), await cutOff(), await isBelow()]).toEqual([6, 0, true]);
  await page.setViewportSize({ width: 1600, height: 900 });
  await expect.poll(isBelow).toBe(false);
});

test('the bar in the header leaves room for what stands before it', async () => {
  const places: Place[] = [
    { defaultType: 'top_bar', defaultSide: 'left' },
    { defaultType: 'top_bar', defaultSide: 'middle' },
  ];
  const { page, names, open } = await visitApp({
    path: '/?lang=de',
    screen: 'desktop',
    before: withEntries(...places),
  });
  await page.setViewportSize({ width: 1060, height: 768 });
  await expect.poll(names).toContain('Restaurant');
  await open('Restaurant');
  const back = page.getByText('Zurück', { exact: true }).filter({ visible: true });
  await back.waitFor();
  const room = async () => {
    const [last, bar] = await Promise.all(
      ['[data-designer=header_flag1]', '.kesto-element-bars'].map((found) => page.locator(found).boundingBox()),
    );
    return last && bar && bar.x - last.x - last.width;
  };
  await expect.poll(room).toBeGreaterThanOrEqual(0);
  const areBelow = () => page.locator('.kesto-element-bars').getAttribute('data-stacked');
  await expect.poll(areBelow).toBe('apart');
  await back.click();
  await expect.poll(areBelow).toBeNull();
});

test('where there is room the bar stands in the header', async () => {
  const page = await openStart('desktop');
  const [header, bar] = [await box(page, '.kesto-element-headers'), await box(page, '.kesto-element-bars')];
  expect(bar.top).toBeGreaterThan(header.top);
  expect(bar.bottom).toBeLessThan(header.bottom);
  expect(await bottomRoom(page)).toBeLessThan(bar.height);
  // An owner who shares out the header's width leaves the bar its room.
  const icons = await page.evaluate(() => $('[data-designer=icon_container]').css('width', '33%').width());
  expect(icons).toBeLessThan(100);
});

test('without the bar, a header that is shared out keeps the way to the tray in sight', async () => {
  const { page, origin, platform } = await startJourney({ screen: 'desktop' });
  const settings = { disable_bottom_bar: 1, top_bar_left_size: 25, top_bar_middle_size: '50', top_bar_right_size: 25 };
  for (const [name, value] of Object.entries(settings))
    platform.database.write(`hotel_data/hkDemo01/settings/global_settings/${name}`, value);
  await page.goto(origin);
  const entry = page.locator('[data-designer=profile_container]');
  await entry.waitFor();
  await expect.poll(async () => (await entry.boundingBox())?.x).toBeLessThan(1280 - 44);
});

test('beside the menu that checked-in guests keep in sight, the bar still shows whole words, also with large text and on a small tablet', async () => {
  const { page } = await visitApp({ path: '/?lac&h=demo&r=12&n=Ana&p=room12-demo&lang=de', screen: 'desktop' });
  const words = page.locator('.HAPP-2 .kesto-element-bars-entry > span').filter({ visible: true });
  const areWhole = () => words.evaluateAll((all) => all.map((word) => word.scrollWidth <= word.clientWidth));
  const browser = await page.context().newCDPSession(page);
  for (const standard of [32, 16]) {
    await browser.send('Page.setFontSizes', { fontSizes: { standard } });
    await expect.poll(areWhole).toEqual([true, true, true, true]);
  }
  await page.setViewportSize({ width: 1080, height: 810 });
  await page.locator('[data-stacked=close]').waitFor();
  expect(await areWhole()).toEqual([true, true, true, true]);
});

test('a language switch reaches bars and ratings, and the page of a table code keeps its heading', async () => {
  const { page, open, element } = await visitApp({ path: '/?pub=hkDemo01:::31&h-a-c-o=5' });
  const heading = page.locator('.swiper-slide-active .kesto-element-headings');
  await page.locator('[data-designer=menu_icon]').click();
  await page.locator('#menu:not(.animated)').waitFor(); // while it moves, nothing closes it
  await page.getByText('Change language').click();
  await page.getByText('French').click();
  await expect.poll(() => page.locator('.kesto-element-bars').innerText()).toMatch(/^Accueil.*Commandes/s);
  expect(await heading.isVisible()).toBe(true);
  await open('Entrées');
  await expect.poll(() => element('articles', 502).innerText()).toContain('12 Avis');
  expect(await page.locator('.kesto-element-headers [data-designer=back_text]').innerText()).toBe('Retour');
});

test("a member's first page has one way back to the group, which the browser's button goes too", async () => {
  const { page, open, names } = await visitApp({ app: 'oldtown', screen: 'desktop' });
  // A click refuses a choice of several.
  const click = () => page.getByText('Back', { exact: true }).filter({ visible: true }).click();
  for (const goBack of [click, () => page.evaluate('void history.back()')]) {
    await open('Harbour Kitchen');
    await expect.poll(names).toContain('Restaurant');
    await goBack();
    await expect.poll(names).toContain('Mill Bakery');
  }
});

test("from a member's intro slides, the browser's button leads back to the group step by step", async () => {
  const { page, open, names } = await visitApp({ app: 'oldtown' });
  const shown = page.locator('.swiper-slide-active');
  await open('Harbour Kitchen');
  await shown.getByText('Next').click();
  await shown.getByText('To the menu').waitFor();
  await page.evaluate('void history.back()');
  await shown.getByText('Next').waitFor();
  await page.evaluate('void history.back()');
  await expect.poll(names).toContain('Mill Bakery');
});

test('the cookie notice floats above the bar; a framed link gets the window, save for the way back', async () => {
  const page = await openStart('phone');
  for (const _plugIn of [1, 2]) await page.evaluate(() => vrel.cookie.notice());
  expect((await box(page, '#cookie-notice')).bottom).toBeLessThan((await box(page, '.kesto-element-bars')).top);
  await page.getByRole('button', { name: 'Accept' }).click();
  expect(await page.locator('#cookie-notice').count()).toBe(0);

  await page.evaluate(() => external(`${options.uri.wp}download?app=demo`, false, true));
  await expect.poll(() => box(page, 'iframe')).toMatchObject({ top: 45, bottom: expect.closeTo(843, 0) });
  expect(await page.locator('.kesto-element-bars').isVisible()).toBe(false);
  await page.locator('[data-designer=back_container]').click();
  await page.waitForSelector('.kesto-element-bars');
});
