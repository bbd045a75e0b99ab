import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { BURGER, MAINS } from './support/ordering';

const OPEN = '.swiper-slide-active';

async function setTextSize(page: Page, pixels: number): Promise<void> {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Page.setFontSizes', { fontSizes: { standard: pixels } });
}

/** Words that leave the window, or lie on other words or on the logo. */
const misplaced = (page: Page, area: string) =>
  page.locator(area).evaluate((root) => {
    const boxes = [...root.querySelectorAll('[data-designer=logo_container] img')].map((logo) => ({
      name: 'logo',
      box: logo.getBoundingClientRect(),
    }));
    const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
    for (let text = walker.nextNode(); text; text = walker.nextNode()) {
      const name = text.textContent?.trim();
      const range = document.createRange();
      range.selectNode(text);
      const isShown = (text.parentElement?.getBoundingClientRect().height ?? 0) > 1;
      if (name && isShown) boxes.push({ name, box: range.getBoundingClientRect() });
    }
    // The boxes of letters are higher than their lines.
    const overlap = (a: DOMRect, b: DOMRect) =>
      a.left < b.right && b.left < a.right && a.top + 12 < b.bottom && b.top + 12 < a.bottom;
    const isMisplaced = (box: DOMRect) =>
      box.left < 0 || box.right > innerWidth || boxes.some((other) => other.box !== box && overlap(box, other.box));
    return boxes.filter(({ box }) => isMisplaced(box)).map(({ name }) => name);
  });

test.each([
  { width: 360, textSize: 16, titleSize: '34px' },
  { width: 320, textSize: 32, titleSize: '38px' },
])('German fits $width px when the browser writes in $textSize px', async ({ width, textSize, titleSize }) => {
  const { page, open, title } = await visitApp({ path: '/?lang=de' });
  await page.setViewportSize({ width, height: 560 });
  await setTextSize(page, textSize);
  await page.locator(OPEN).getByText('Willkommen an Bord').waitFor();
  await expect.poll(() => misplaced(page, OPEN)).toEqual([]);
  for (const _slide of [1, 2]) await page.locator(`${OPEN} .kesto-element-splash-buttons`).click();

  for (const name of ['Restaurant', 'Hauptgänge']) {
    await expect.poll(() => misplaced(page, OPEN)).toEqual([]);
    await open(name);
    await expect.poll(title).toBe(name);
  }
  for (const area of [OPEN, '.kesto-element-headers']) await expect.poll(() => misplaced(page, area)).toEqual([]);
  const heading = page.locator(`${OPEN} [data-designer=title]`);
  expect(await heading.evaluate((element) => getComputedStyle(element).fontSize)).toBe(titleSize);
});

test('at 400 % zoom every field and button of a dialog and of a question can be reached', async () => {
  const { page, popup } = await visitApp({ path: MAINS });
  await page.setViewportSize({ width: 320, height: 160 });
  await page.locator(`${OPEN} [data-id="${BURGER}"] [data-designer="button"]`).click();
  await page.getByLabel('Add a comment').click({ timeout: 3000 });
  await page.getByRole('button', { name: 'Add to tray' }).click({ timeout: 3000 });
  await page.evaluate(() => vrel.popup.classic('Cancel?', 'The kitchen has begun. '.repeat(5), true));
  await popup.getByRole('button').click({ timeout: 3000 });
});

test("the first screen doesn't wait for the business's font, which takes over when it is there", async () => {
  const { page, names } = await visitApp({ screen: 'desktop' });
  let deliver = (): void => {};
  const delivered = new Promise<void>((done) => (deliver = done));
  await page.route(/kesto-font-file/, (route) => delivered.then(() => route.continue()));
  await page.reload({ waitUntil: 'commit' });
  const font = () =>
    page.evaluate(() =>
      [...document.fonts].filter(({ family }) => /Source/.test(family)).map(({ display, status }) => [display, status]),
    );
  await expect.poll(font).toEqual([['swap', 'loading']]);
  await expect.poll(names).toContain('Restaurant');
  deliver();
  await expect.poll(font).toEqual([['swap', 'loaded']]);
});
