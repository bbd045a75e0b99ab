import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPlainPage } from './support/plain-page';
import { openStation } from './support/station';

const ROWS = 'api/Data/RFT/Get';

async function openSales(before?: (page: Page) => Promise<unknown>) {
  const station = await openStation({ before });
  const { page } = station;
  const asked: Record<string, any>[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith(ROWS))
      asked.push(JSON.parse(new URLSearchParams(request.postData() ?? '').get('F') ?? ''));
  });
  const rows = page.locator('#zurich-1 .kesto-qable-row');
  return {
    ...station,
    asked,
    rows,
    open: () => page.getByRole('button', { name: 'Sales' }).click(),
    ids: () => rows.evaluateAll((all) => all.map(({ dataset }) => Number(dataset.id))),
    async scrollTo(count: number) {
      const scrolled = async () => {
        await rows.last().hover();
        await page.mouse.wheel(0, 400);
        return rows.count();
      };
      await expect.poll(scrolled).toBeGreaterThanOrEqual(count);
    },
  };
}

test('45 sales come in three pages, a failed one with the next scroll, and all again after a click on a title', async () => {
  const { page, servers, asked, rows, open, ids, scrollTo, failures } = await openSales();
  await open();
  await expect.poll(() => rows.count()).toBe(20);

  await servers.post('__fault', { path: ROWS, status: 503 });
  await page.locator('.kesto-qable-container').evaluate((box) => box.scrollBy(0, 100));
  await page.locator('.popup-classic').waitFor();
  await page.keyboard.press('Escape');
  await scrollTo(45);
  expect(asked.splice(0).map(({ p }) => p)).toEqual([1, 2, 2, 3]);

  // All are there, so the order changes on the screen.
  await page.getByRole('button', { name: 'Amount' }).click();
  expect([(await ids()).slice(-3), asked.length]).toEqual([[28, 10, 7], 0]);

  await page.getByLabel('Sort order').selectOption('Oldest first');
  await expect.poll(async () => (await ids())[0]).toBe(45);
  await page.getByRole('button', { name: 'Customer' }).click();
  await scrollTo(45);
  const customers = await rows.locator('[data-key="customer"]').allTextContents();
  expect([customers.length, customers]).toEqual([45, [...customers].sort()]);

  // Nobody can scroll in a window that is higher than the rows.
  await page.getByLabel('Sort order').selectOption('Newest first');
  await page.setViewportSize({ width: 1280, height: 3200 });
  await expect.poll(() => rows.count()).toBe(45);
  expect(failures).toEqual([]);
});

test('a search overtakes the first page; filters by several values, by date and by a guest narrow the rows', async () => {
  const { page, open, ids, failures } = await openSales();
  const held: Route[] = [];
  await page.route(`**/${ROWS}`, (route) => (held.push(route) > 1 ? route.continue() : undefined));
  await open();
  const top = async () => (await page.locator('#zurich-1 .kesto-qable-container').boundingBox())?.y;
  const topBefore = await top();
  await page.getByRole('searchbox').fill('A-103');
  const found = [5, 6, 7, 8, 9, 10, 11, 12, 13];
  await expect.poll(ids).toEqual(found);
  await held[0].continue();
  await (await held[0].request().response())?.finished();
  expect([await ids(), await top()]).toEqual([found, topBefore]);

  await page.getByLabel('Status').selectOption('New');
  await page.getByLabel('Status').selectOption('Finished');
  await expect.poll(ids).toEqual([6, 7, 9, 10, 11, 12, 13]);

  await page.clock.setFixedTime('2026-01-15T12:00:00Z');
  for (const end of ['Date, From', 'Date, Until']) {
    await page.getByLabel(end).click();
    await page.getByRole('dialog').getByText('14', { exact: true }).click();
  }
  await expect.poll(() => page.getByLabel('Date, Until').inputValue()).toBe('14.01.2026');

  await page.getByRole('button', { name: 'Guest: All' }).click();
  await page.locator('.vrelModal .kesto-qable-row', { hasText: 'Mira Keller' }).getByText('Choose').click();
  await expect.poll(ids).toEqual([10]);
  await page.getByRole('searchbox').fill('');
  await page.getByRole('button', { name: 'Remove: New' }).click();
  await expect.poll(ids).toEqual([15, 20]);

  // Staff come back to what they have left.
  await page.getByRole('button', { name: 'Tasks' }).click();
  await open();
  await expect.poll(ids).toEqual([15, 20]);
  await page.getByRole('button', { name: 'Reset filters' }).click();
  await expect.poll(async () => (await ids()).length).toBe(20);
  expect(failures).toEqual([]);
});

test('on a phone the page scrolls to all sales, and search, filters and order stay in view', async () => {
  const { page, open, scrollTo, ids } = await openSales((page) => page.setViewportSize({ width: 390, height: 844 }));
  await open();
  await scrollTo(45);
  const toggle = page.getByRole('button', { name: 'Filter', exact: true });
  expect((await toggle.boundingBox())?.y).toBeGreaterThan(0);
  await page.getByRole('searchbox').click();
  await toggle.click(); // while the search takes up its place
  await page.getByLabel('Status').selectOption('Canceled');
  await expect.poll(async () => (await ids()).length).toBe(15);
});

test('rows that come or go above those in view push none of them away, and one that a sort moves takes nobody along', async () => {
  const { page } = await openSales();
  await page.evaluate(() => {
    const box = $('<div id="names" style="position:fixed;inset:0;z-index:99;overflow:auto">').appendTo('body');
    const names = Object.fromEntries(Array.from({ length: 80 }, (_, id) => [id + 1, { name: `n${id + 100}` }]));
    const getter = (_page: number, answer: (rows: object) => void) => answer(structuredClone(names));
    const list = new vrel.qable.lazy({ id: 'names', container: box, header: { name: { qable: 1 } }, getter } as any);
    Object.assign(list.table, { sort_by: 'name', sort_type: 'ASC' });
    Object.assign(window, { names, list });
  });
  const topOf = async (id: number) => (await page.locator(`#names .kesto-qable-row[data-id="${id}"]`).boundingBox())?.y;
  await page.locator('#names .kesto-qable-row[data-id="20"]').evaluate((row) => row.scrollIntoView());
  const before = await topOf(22);
  for (const change of ["names[81] = { name: 'a' }", "names[20].name = 'z'", "names[21].name = 'b'"]) {
    await page.evaluate(`${change}; list.refresh()`);
    await expect.poll(() => topOf(22)).toBe(before);
  }
});

test('a table in a closed section goes on when that opens; at the end each scroll asks once', async () => {
  const { page } = await openPlainPage();
  await page.evaluate(() => {
    const container = $('<div id="section" hidden>').appendTo('body');
    $('<p style="height: 300vh">').appendTo('body');
    const getter = (page: number, answer: (rows: object) => void) => {
      Object.assign(window, { asked: page });
      if (page < 4) answer({ [page]: { name: 'Row' } });
      else setTimeout(answer, 50, {});
    };
    new vrel.qable.lazy({ id: 'names', container, header: { name: { qable: 1 } }, getter } as any);
  });
  const rows = page.locator('#section .kesto-qable-row');
  expect(await rows.count()).toBe(1);
  await page.locator('#section').evaluate((section) => section.removeAttribute('hidden'));
  await expect.poll(() => rows.count()).toBe(3);
  await page.locator('#section [aria-busy]').waitFor({ state: 'detached' });
  await page.evaluate(() => scrollTo(0, 1000));
  await page.waitForTimeout(500);
  expect(await page.evaluate('asked')).toBe(5);
});
