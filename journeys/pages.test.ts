import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { startJourney } from './support/open-app';
import { drag } from './support/touch';

/** Opens the app's page with an empty page stack on it, as the guest's platform prepares it. */
async function openStack(page: Page, origin: string) {
  await page.route('**/api/whitelabel/**', (route) => route.abort());
  await page.goto(origin);
  await page.evaluate(() => {
    vrel.helpers.scale = () => ({ scale: 1, scaleString: '' });
    Object.assign(vrel, { platforms: { groupapp: { helpers: { isGroupApp: () => false } } } });
    $('#main').replaceWith('<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>');
    vrel.plugins.swiper.ele();
  });
}
const open = (page: Page, ...names: string[]) =>
  page.evaluate(async (names) => {
    for (const name of names) {
      vrel.plugins.swiper.new({ 'data-name': name });
      container.append(`<h1>${name}</h1><button>${name}</button>`);
      await new Promise((done) => setTimeout(done, 450));
    }
  }, names);
/** Left edge of each page: the one that is shown stands at 0. */
const places = (page: Page) =>
  page.evaluate(() =>
    $(mySwiper?.slides ?? [])
      .toArray()
      .map((slide) => `${slide.dataset.name} ${Math.round(slide.getBoundingClientRect().left)}`),
  );

test('x', async () => {
  const { page, origin } = await startJourney();
  page.on('pageerror', (e) => console.log('ERR', e));
  await openStack(page, origin);
  await open(page, 'a', 'b', 'c');
  const look = async () => {
    await page.waitForTimeout(500);
    console.log(
      await places(page),
      await page.evaluate(() => [
        mySwiper?.slides.map((s) => s.inert),
        scrollY,
        $('#slider').scrollLeft(),
        vrel.plugins.swiper.getActive().scrollTop(),
      ]),
    );
  };
  await look();
  await drag(page, [50, 400], [300, 410]);
  await look();
  await drag(page, [300, 400], [50, 410]);
  await look();
  await drag(page, [300, 400], [50, 410]);
  await look();
  await page.evaluate(() => container.append('<div style="height:2000px;background:linear-gradient(red,blue)">'));
  await drag(page, [200, 700], [210, 100]);
  await look();
  await drag(page, [50, 300], [300, 310], 600);
  await look();
  await drag(page, [50, 300], [120, 310], 600);
  await look();
  for (let i = 0; i < 6; i++) {
    await page.keyboard.press('Tab');
    console.log(await page.evaluate(() => document.activeElement?.outerHTML.slice(0, 80)));
  }
  await look();
  await page.setViewportSize({ width: 844, height: 390 });
  await look();
  await page.screenshot({ path: '/tmp/p.png' });
  expect(1).toBe(2);
});
