import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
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

test('where there is room the bar stands in the header', async () => {
  const page = await openStart('desktop');
  const [header, bar] = [await box(page, '.kesto-element-headers'), await box(page, '.kesto-element-bars')];
  expect(bar.top).toBeGreaterThan(header.top);
  expect(bar.bottom).toBeLessThan(header.bottom);
  expect(await bottomRoom(page)).toBeLessThan(bar.height);
});
