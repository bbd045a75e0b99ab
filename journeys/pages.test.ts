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

/** Goes back at once, as a browser's own button does: this helper's user doesn't wait for a page to load. */
const goBack = (page: Page) => page.evaluate('void history.back()');

test("the browser's buttons turn the pages, in step with a finger, and from the first one the app is left", async () => {
  const page = await openStack();
  for (const name of ['start', 'menu', 'soups']) await open(page, name);
  expect(new URL(page.url()).hash).toBe('#p2');
  for (const name of ['menu', 'start']) {
    await page.goBack();
    await shows(page, name);
  }
  await page.goForward();
  await shows(page, 'menu');
  await drag(page, [300, 400], [50, 420]);
  await shows(page, 'soups');
  await page.goBack();
  await shows(page, 'menu');

  await drag(page, [50, 400], [300, 420]);
  await shows(page, 'start');
  await page.goBack();
  await page.waitForURL('about:blank');
});

test('with something open, the way back closes that and leaves the page behind it', async () => {
  const page = await openStack();
  const closes = async (cover: string) => {
    const covers = page.locator('.vrelModal, .popup-classic, .kesto-menu');
    const before = await covers.count();
    await page.locator(cover).last().waitFor();
    await goBack(page);
    await expect.poll(() => covers.count()).toBe(before - 1);
  };
  for (const name of ['start', 'menu']) {
    await open(page, name);
    await page.evaluate(() => {
      for (const title of ['soup', 'allergens']) vrel.modal.new(title, '', true);
      vrel.popup.thank_you();
    });
    for (const cover of ['.popup-classic', '.vrelModal', '.vrelModal']) await closes(cover);
    await page.evaluate(() => void vrel.ele.menu.right(null, false, true));
    await closes('.kesto-menu');
    await shows(page, name);
  }

  // What waits for the servers stays; the second step of a dialog leads to the first.
  await page.evaluate(() => {
    const link = $('<button class="goes-back">Back</button>').on('click', () => link.text('Step 1').hide());
    vrel.modal.new('steps', link, false);
  });
  for (const _press of [1, 2]) {
    await goBack(page);
    await expect.poll(() => page.locator('.vrelModal .goes-back').textContent()).toBe('Step 1');
  }
  await page.evaluate(() => vrel.modal.closeAll());
  await shows(page, 'menu');
  await page.goBack();
  await shows(page, 'start');
});

test('the entry for a dialog of the first page is taken over by the next page, or passed over', async () => {
  const page = await openStack();
  await open(page, 'start');
  const closeDialog = () =>
    page.evaluate(async () => {
      const dialog = vrel.modal.new('soup', '', true);
      await new Promise((opened) => setTimeout(opened));
      dialog.close();
      return history.length;
    });
  const entries = await closeDialog();
  await open(page, 'menu');
  expect(await page.evaluate('history.length')).toBe(entries);
  await page.goBack();
  await shows(page, 'start');
  await closeDialog();
  await page.goBack();
  await page.waitForURL('about:blank');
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

test('on a small phone a page ends with its content', async () => {
  const page = await openStack();
  await open(page, 'menu');
  // An owner's code may use our class.
  await page.evaluate(() => container.append('<div class="main" style="height: 3000px">'));
  await page.setViewportSize({ width: 320, height: 600 }); // as when it is turned
  const emptyEnd = () =>
    page.evaluate(() => {
      const { scrollHeight } = container.parent()[0];
      const { top, height } = container[0].getBoundingClientRect();
      return Math.round(scrollHeight - top - height);
    });
  await expect.poll(emptyEnd).toBe(0);
});
