import { expect, test } from 'vitest';
import { openKit } from './support/kit';

/** Counts in place of a dialog that nobody could answer. */
function countPrints(): void {
  window.print = () => {
    const main = (window.opener ?? window.parent) as { prints?: number };
    main.prints = (main.prints ?? 0) + 1;
  };
}

const openPage = () => openKit('Buttons', 'desktop', (page) => page.context().addInitScript(countPrints));

test('a long list loads by scrolling, until it ends', async () => {
  const page = await openPage();
  await page.evaluate(() => {
    const list = $('<ol id="list">').css({ height: 500, overflow: 'auto' }).prependTo('#content');
    const pager = new vrel.lazy('#list', 'scrollHeight', 200);
    pager.setPage(0);
    pager.setCallback('remote', ({ startAt, endAt }) =>
      setTimeout(() => {
        for (let entry = startAt; entry < endAt; entry++) list.append($('<li>').text(`Dish ${entry}`).height(40));
        pager.setState('next');
        if (endAt === 150) pager.setState('stop');
      }, 20),
    );
    pager.run(true);
  });
  const count = () => page.locator('#list li').count();
  for (const expected of [50, 100, 150, 150]) {
    await expect.poll(count).toBe(expected);
    await page.locator('#list').evaluate((list) => list.scrollTo(0, list.scrollHeight));
  }
  expect(await page.locator('.lazy-load').count()).toBe(0);
});

test('a print window shows the content in the style of the app, and prints once', async () => {
  const page = await openPage();
  const opening = page.context().waitForEvent('page');
  await page.evaluate(() => {
    const markup = '<div class="col-md-6 col-xs-12">Bill</div><a class="kesto-btn">Edit</a><i class="no-print">x</i>';
    document.documentElement.style.setProperty('--font', 'serif');
    const link = `<table><tr><td>Ask ${'link'.repeat(99)} first</td></tr></table>`;
    vrel.print.container('', '', markup + link, '', '', false, false, true, true);
  });
  const sheet = await opening;
  const column = sheet.locator('#print-main-container > .col-xs-6');
  await expect.poll(() => column.evaluate((element) => getComputedStyle(element).float)).toBe('left');
  expect(await column.evaluate((element) => getComputedStyle(element).fontFamily)).toBe('serif');
  expect(await column.getAttribute('class')).toBe('col-md-6 col-xs-6');
  expect(await sheet.locator('.kesto-btn, .no-print').evaluateAll((all) => all.map((one) => one.clientWidth))).toEqual([
    0, 0,
  ]);
  expect(await sheet.locator('table').evaluate((table) => table.clientWidth <= innerWidth)).toBe(true);
  // Else a browser leaves icons out on paper.
  expect(await sheet.locator('i').evaluate((icon) => getComputedStyle(icon).printColorAdjust)).toBe('exact');
  await sheet.click('text=Click to print');
  await page.waitForTimeout(2100);
  expect(await page.evaluate('prints')).toBe(1);
});

test('a printed table is no wider than its sheet, and breaks only long words', async () => {
  const page = await openPage();
  const opening = page.context().waitForEvent('page');
  await page.evaluate(() => {
    const link = `<p class="fellipsis"><a>${'link'.repeat(99)}</a> that is cut on the screen</p>`;
    const row = vrel.ele.div('kesto-qable-row', link + '<p class="badge">Turquoise</p>'.repeat(7));
    vrel.qable.customPrint({ table: vrel.ele.div('', row) });
  });
  const sheet = await opening;
  await sheet.setViewportSize({ width: 765, height: 842 });
  await expect.poll(() => sheet.locator('table').evaluate((table) => table.clientWidth <= innerWidth)).toBe(true);
  const heights = await sheet.locator('.badge').evaluateAll((all) => all.map((badge) => badge.clientHeight));
  expect(Math.max(...heights)).toBeLessThan(40);
});

test('where the browser refuses a window, the page prints by itself', async () => {
  const page = await openPage();
  await page.evaluate(() => {
    window.open = () => null;
    vrel.print.container('', '', '<p>Bill</p>');
  });
  expect(await page.frameLocator('#kesto-print-frame').locator('p').textContent()).toBe('Bill');
  await page.waitForFunction('window.prints === 1');
});
