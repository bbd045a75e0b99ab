import { expect, test } from 'vitest';
import { openStation, stationRuns } from './support/station';

const HOSTILE = '<img src=x onerror="throw 1"> ice';

test('staff make tasks, edit one, tick one off and delete one; another tab finds what is left, and the two stay in step', async () => {
  const { page, failures } = await openStation();
  const dialog = page.locator('.vrelModal').last();
  const rows = page.locator('.module-table tr');
  const titles = () => page.locator('.tasks-title').allTextContents();
  const press = (name: string, within = dialog) => within.getByRole('button', { name }).last().click();

  await page.getByRole('button', { name: 'Tasks' }).click();
  await page.getByText('No open tasks').waitFor();
  for (const title of ['Order ice', 'Clean the grill', 'Count the wine']) {
    await press('New', page.locator('#zurich-1'));
    await dialog.getByLabel('Title').fill(title);
    await press('Create');
  }
  expect(await page.getByText('No open tasks').isVisible()).toBe(false);

  await press('Edit', rows.first());
  await dialog.getByLabel('Title').fill(HOSTILE);
  // New content replaces the entry whose form is open.
  await page.evaluate(() => vrel.react.react(null, null, vrel.platforms.station.containers[1]));
  await press('Save');
  await press('Done', rows.nth(1));
  expect(await titles()).toEqual([HOSTILE, 'Count the wine']);

  await press('Edit', rows.last());
  await press('Delete');
  await press('Delete');
  await dialog.waitFor({ state: 'detached' });
  // New content draws the list again, and nothing moves under a finger.
  await page.evaluate(() => vrel.app.helpers.reload());
  expect(await titles()).toEqual([HOSTILE]);
  expect(await page.evaluate(() => $('.module-table tr').css('animation-name'))).toBe('none');

  const other = await page.context().newPage();
  await other.goto(page.url());
  await stationRuns(other);
  expect(await other.locator('.tasks-title').allTextContents()).toEqual([HOSTILE]);
  await other.getByRole('button', { name: 'Done' }).click();
  await page.getByText('No open tasks').waitFor();
  expect(failures).toEqual([]);
});
