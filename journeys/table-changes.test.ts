import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openStation, stationRuns } from './support/station';

const SALES = '.zurich-block .kesto-qable-container';

async function openSales(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Sales', exact: true }).click();
  await page.locator(`${SALES} > .kesto-qable-row`).first().waitFor();
}

test('cells are edited in place, and another table that shows the same row follows', async () => {
  const { page, failures } = await openStation({ user: 'desk' });
  await openSales(page);
  await page.evaluate(() => {
    const container = $('<div id="other" style="position:fixed;inset:auto 0 0;height:120px;overflow:auto">');
    new vrel.qable.lazy({
      id: 'sales',
      RFT: true,
      container: container.appendTo('body'),
      required_filters: [{ id: 2 }],
    });
  });
  const cell = (table: string, id: number, key: string) =>
    page.locator(`${table} .kesto-qable-row[data-id="${id}"] [data-key="${key}"]`);
  await cell('#other', 2, 'note').waitFor({ state: 'attached' });
  await page.locator(`${SALES} > [data-id="2"] > .checkable`).click();

  await cell(SALES, 2, 'note').click();
  await page.locator('.vrelModal textarea:focus').fill('Pays <b>tomorrow</b>');
  await page.locator('.vrelModal .createInsert').click();
  await cell(SALES, 2, 'note').getByText('Pays <b>tomorrow</b>').waitFor();
  expect(await cell('#other', 2, 'note').textContent()).toBe('Pays <b>tomorrow</b>');
  expect(await page.locator(`${SALES} > [data-id="2"] > .checkable > i`).isChecked()).toBe(true);

  // The newer table, whose rows the cache shows, doesn't have this one.
  await cell(SALES, 6, 'paid').getByText('Yes').dblclick();
  await cell(SALES, 7, 'paid').getByText('Yes').click({ force: true }); // at once, whatever lies there
  for (const id of [6, 7]) await cell(SALES, id, 'paid').getByText('No').waitFor();
  await page.locator('.vrelModal, .vrelModal-overlay').first().waitFor({ state: 'detached' });

  await page.reload();
  await stationRuns(page);
  await openSales(page);
  expect(await cell(SALES, 2, 'note').textContent()).toBe('Pays <b>tomorrow</b>');
  expect(await cell(SALES, 6, 'paid').textContent()).toContain('No');
  expect(failures).toEqual([]);
});

test('a column that is hidden and one that is dragged stay so at the next login', async () => {
  const first = await openStation({ user: 'desk' });
  const { page } = first;
  const columns = (shown: Page): Promise<string[]> =>
    shown.locator(`${SALES} > .kesto-qable-head > [data-col]`).allTextContents();
  const entry = (key: string) => page.locator(`.kesto-qable-rft-customizer-row[data-key="${key}"]`);
  const saved = () => page.waitForResponse('**/User/Meta/CustomizedRFTs/Set*');
  await openSales(page);
  const usual = await columns(page);

  await page.getByRole('button', { name: 'Columns' }).click();
  await Promise.all([saved(), entry('invoice_date').getByText('Invoice date').click()]);
  await page.locator('.vrelModal .entry[data-id="Sorter"]').click();
  await page.waitForFunction(() => Object.keys($('.kesto-sortable')[0]).some((key) => key.startsWith('Sortable')));
  await entry('created_date').hover();
  await page.mouse.down();
  const top = await entry('id').boundingBox();
  await page.mouse.move((top?.x ?? 0) + 100, (top?.y ?? 0) + 5, { steps: 10 });
  await page.locator('.kesto-sortable > [data-key="created_date"]:first-child').waitFor();
  await Promise.all([saved(), page.mouse.up()]);

  const chosen = ['Ordered', ...usual.filter((title) => !['Ordered', 'Invoice date'].includes(title))];
  await expect.poll(() => columns(page)).toEqual(chosen);
  const next = await openStation({ user: 'desk', beside: first });
  await openSales(next.page);
  expect(await columns(next.page)).toEqual(chosen);
  expect(first.failures).toEqual([]);
});
