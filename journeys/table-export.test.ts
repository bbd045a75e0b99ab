import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { openStation } from './support/station';

test('staff print and export the sales that they have ticked, and then all that the server has', async () => {
  const { page, servers, failures } = await openStation({ user: 'desk' });
  const write = async (i: number, note: string) =>
    servers.post('api/Content/Set', { t: 'sales', i, v: JSON.stringify([{ note }]) }, await servers.logIn('desk'));
  await write(7, '=1+1');
  await write(8, '<b>call back</b> before noon');
  const dialog = page.locator('.vrelModal:not([data-success])').last();
  const head = page.locator('.kesto-qable-head');
  const press = (name: string, within = dialog) => within.getByRole('button', { name }).last().click();
  /** The cells of the stored file, by column. */
  async function exportedFile(): Promise<Record<string, string>[]> {
    await press('Continue');
    const address = await dialog.locator('.vrel-form-existing-value').getAttribute('data-link');
    await press('Close');
    return page.evaluate(async (link) => {
      const file = new DOMParser().parseFromString(await (await fetch(link)).text(), 'text/html');
      return [...file.querySelectorAll<HTMLTableRowElement>('tbody tr')].map((line) =>
        Object.fromEntries([...line.cells].map((cell) => [cell.dataset.column, cell.textContent])),
      );
    }, address as string);
  }

  await page.getByRole('button', { name: 'Sales' }).click();
  for (const id of [8, 7]) await page.locator(`.kesto-qable-row[data-id="${id}"] > .checkable`).click();

  await page.context().addInitScript(() => Object.assign(window, { print: () => {} }));
  await press('Print', head);
  await dialog.getByRole('checkbox', { name: 'Customer' }).click();
  const [paper] = await Promise.all([page.context().waitForEvent('page'), press('Print')]);
  const lines = await paper.locator('.niceTable tbody tr').allTextContents();
  expect(lines).toEqual([expect.stringContaining('1,234.50 CHF'), expect.stringContaining('<b>call back</b>')]);
  expect(await paper.locator('th').allTextContents()).not.toContain('Customer');
  await paper.close();
  await press('Cancel');

  await press('Export', head);
  expect(await exportedFile()).toMatchObject([
    { id: '7', customer: 'Barbara Ruiz', amount: '1234.50 ', note: '=1+1' },
    { id: '8', note: '<b>call back</b> before noon' },
  ]);

  await head.getByRole('checkbox').click();
  await press('Export', head);
  // The table behind the question is drawn again, as after each change of content.
  await page.evaluate(() => vrel.app.helpers.reload());
  await dialog.getByText('Export all data').click();
  expect(await exportedFile()).toHaveLength(45);
  expect(await page.locator('.kesto-qable-row').count()).toBeLessThan(45);
  expect(failures).toEqual([]);
});

test('one order opens over the sales, which go on as before', async () => {
  const { page, failures } = await openStation({ user: 'desk' });
  const dialog = page.locator('.vrelModal').first();
  const lines = () => dialog.locator('.kesto-qable-buttons').allInnerTexts();
  const sales = page.locator('.zurich-block .kesto-qable-row');
  await page.getByRole('button', { name: 'Sales' }).click();
  await sales.nth(1).getByRole('button', { name: 'Order' }).dblclick();
  const open = expect.stringMatching(/Finish\s+Delete/);
  await expect.poll(lines).toEqual([open, '', open, open, open]);
  const button = (name: string) => dialog.getByRole('button', { name }).first();
  const boxOf = (name: string) => button(name).evaluate((it) => it.getBoundingClientRect());
  const edge = () => dialog.locator('.kesto-qable-container').evaluate((it) => it.getBoundingClientRect().right);
  // Side by side, and in sight.
  await expect.poll(async () => (await boxOf('Delete')).left >= (await boxOf('Finish')).right).toBe(true);
  await expect.poll(async () => (await boxOf('Delete')).right <= (await edge())).toBe(true);

  await button('Finish').dblclick();
  await page.getByRole('dialog', { name: 'Order A-1041' }).getByRole('button', { name: 'Finish' }).click();
  await expect.poll(lines).toHaveLength(5);
  await dialog.getByRole('button', { name: 'Close' }).click();

  await sales.nth(6).getByRole('button', { name: 'Order' }).click();
  await expect.poll(() => dialog.locator('.kesto-qable-row').allInnerTexts()).toEqual([expect.stringContaining('Ana')]);
  await dialog.getByRole('button', { name: 'Close' }).click();
  await expect
    .poll(() =>
      sales
        .last()
        .scrollIntoViewIfNeeded()
        .then(() => sales.count()),
    )
    .toBe(45);
  expect([await page.evaluate('Object.keys(localCache.sales[0]).length'), failures]).toEqual([45, []]);
});

test('a static table of a plug-in is saved as a spreadsheet file', async () => {
  const { page } = await openStation({ user: 'desk' });
  await page.evaluate(() => {
    const { table } = new vrel.qable.custom([{ label: 'Dish' }], [['Soup']], false, false, '', { excel: true });
    vrel.modal.new('Dishes', table);
  });
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Export' }).click(),
  ]);
  expect(file.suggestedFilename()).toMatch(/^\d+\.xlsx$/);
  expect(await readFile(await file.path(), 'latin1')).toMatch(/^PK[\s\S]*xl\/worksheets\/sheet1\.xml/);
  await expect.poll(() => page.locator('body > table').count()).toBe(0);

  // The installed app can't download: there the file is stored, like any export.
  await page.evaluate('isDeviceApp = true');
  await page.getByRole('button', { name: 'Export' }).click();
  const address = await page.locator('.vrelModal [data-link]').getAttribute('data-link');
  expect(address).toMatch(/-Z-\d+\.xlsx/);
  expect(await page.evaluate(async (link) => (await fetch(link as string)).text(), address)).toMatch(/^PK/);
  expect(await page.locator('body > table').count()).toBe(0);
});
