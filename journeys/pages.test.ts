import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openKit } from './support/kit';
import { drag } from './support/touch';

/** Opens an empty page stack, as the start of the guest's platform leaves it. */
async function openStack(): Promise<Page> {
  const page = await openKit('Buttons');
  await page.evaluate(() => {
    $('#main').replaceWith('<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>');
    vrel.plugins.swiper.ele();
  });
  return page;
}

async function open(page: Page, name: string, attributes = {}) {
  await page.evaluate(
    ([name, attributes]) => {
      vrel.plugins.swiper.new({ 'data-name': name, ...(attributes as object) });
      container.append(`<button>${name}</button>`);
    },
    [name, attributes] as const,
  );
  await shows(page, name);
}

/** Waits until the page stands still in the window, and no other page can be reached. */
const shows = (page: Page, name: string) =>
  expect
    .poll(() =>
      page.evaluate(() =>
        (mySwiper?.slides ?? [])
          .filter((slide) => slide.getBoundingClientRect().left === 0 && !slide.inert)
          .map((slide) => slide.dataset.name),
      ),
    )
    .toEqual([name]);

test("the browser's buttons turn the pages, and nothing happens on the way out of the app", async () => {
  const page = await openStack();
  for (const name of ['start', 'menu', 'soups']) await open(page, name);
  expect(new URL(page.url()).hash).toBe('#p2');
  await page.goBack();
  await shows(page, 'menu');
  await page.goForward();
  await shows(page, 'soups');
  await page.goBack();
  await shows(page, 'menu');
  await page.goBack();
  await page.waitForTimeout(500);
  await shows(page, 'menu');
  await page.goForward();
  await page.goForward();
  await shows(page, 'soups');
});

test('with a dialog open, the way back closes that and leaves the page behind it', async () => {
  const page = await openStack();
  for (const name of ['start', 'menu', 'soups']) await open(page, name);
  await page.evaluate(() => ['soup', 'allergens'].map((title) => vrel.modal.new(title, '', true)));
  for (const left of [1, 0]) {
    await page.goBack();
    await expect.poll(() => page.locator('.vrelModal').count()).toBe(left);
  }
  await shows(page, 'soups');

  // Its second step leads to the first.
  await page.evaluate(() => {
    const link = $('<button class="goes-back">Back</button>').on('click', () => link.text('Step 1').hide());
    vrel.modal.new('steps', link, false);
  });
  await page.goBack();
  expect(await page.locator('.vrelModal .goes-back').textContent()).toBe('Step 1');
  await page.evaluate(() => vrel.modal.closeAll());
  await shows(page, 'soups');
  await page.goBack();
  await shows(page, 'menu');
});

test('back goes back, also when the new page has the place of one that has gone', async () => {
  const page = await openStack();
  for (const name of ['start', 'menu', 'soups']) await open(page, name);
  await page.evaluate(() => vrel.plugins.swiper.go_to_first_slide());
  await shows(page, 'start');
  await page.evaluate(() => vrel.plugins.swiper.delete_all_from_here());
  await open(page, 'drinks');
  await page.goBack();
  await shows(page, 'start');
});

test('a finger turns the pages; an outside page is gone after its visit', async () => {
  const page = await openStack();
  await open(page, 'start');
  await open(page, 'link', { 'data-delete-on-swipe-back': 1 });
  await drag(page, [200, 200], [240, 600]);
  await shows(page, 'link');
  await drag(page, [50, 400], [300, 420]);
  await shows(page, 'start');
  await drag(page, [300, 400], [50, 420]);
  await page.waitForTimeout(500);
  await shows(page, 'start');
  expect(await page.evaluate(() => mySwiper?.slides.length)).toBe(1);
});
