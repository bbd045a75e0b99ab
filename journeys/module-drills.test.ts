import type { Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { lostPropertyOf, NAME, PHOTO, STATUS } from './support/lost-property';
import { openStation } from './support/station';

const GATEWAY = 'api/v4/custom_modules/WorkflowGateway/Go';
const clickedIn = ({ fields }: any): string => JSON.parse(fields['GC-DATA'])[fields.viewId].DataSources.id;

test('the gateway answers after 3 s, and somebody clicks on: each answer reaches the row that it is for', async () => {
  const station = await openStation({ user: 'desk' });
  const { page, servers, failures } = station;
  const { open, row, press, save, stored, asked } = lostPropertyOf(station);
  await open();
  await servers.post('__fault', { path: GATEWAY, delay: 3000 });
  await press('That’s mine', row(1));
  await press('Yes');
  await expect.poll(() => asked(GATEWAY)).toHaveLength(1);

  await row(2).getByText('Red scarf').click();
  await row(1).getByText('Back home').waitFor();
  expect(await page.getByLabel('Thing').inputValue()).toBe('Red scarf');
  await save('Woollen scarf');
  await row(2).getByText('Woollen scarf').waitFor();

  const rows = await stored();
  expect([1, 2].map((id) => [rows[id][NAME], rows[id][STATUS]])).toEqual([
    ['Blue umbrella', 'returned'],
    ['Woollen scarf', 'waiting'],
  ]);
  expect(await row(2).innerText()).toContain('That’s mine');
  expect(failures).toEqual([]);
});

test('the line is cut: three changes and a photo wait, and arrive once each while somebody works', async () => {
  const station = await openStation({ user: 'desk' });
  const { page, platform, servers, failures } = station;
  const { open, choose, row, tableRow, press, close, save, stored, asked } = lostPropertyOf(station);
  const waiting = page.locator('.offline-waiting');
  const confirm = async (count: number) => {
    await page.locator('.popup-classic').getByText('Confirm').click();
    await waiting.getByText(`: ${count}`).waitFor();
  };
  await open();
  // The device has only the forms that it has seen.
  await press('Report a find');
  await page.getByLabel('Thing').waitFor();
  await close();
  await choose('As a table');
  await tableRow(1).getByText('Blue umbrella').click();
  await page.getByRole('dialog').getByRole('textbox').waitFor();
  await close();
  await page.context().setOffline(true);

  await tableRow(1).getByText('Blue umbrella').click();
  await save('Golf umbrella');
  await confirm(1);
  await tableRow(1).getByText('Golf umbrella').waitFor();
  await press('As a list');
  await press('That’s mine', row(2));
  await press('Yes');
  await confirm(2);
  await press('Report a find');
  await page.locator('.vrelModal input[type="file"]').setInputFiles('www/media/image/harbour.png');
  await save('Toy <i>boat</i>');
  await confirm(3);
  await waiting.click();
  await expect
    .poll(() => page.locator('.offline-task').allInnerTexts())
    .toEqual(
      [/Target.*Golf umbrella/s, /Workflow\s703/, /Toy <i>boat<\/i>/].map((text) => expect.stringMatching(text)),
    );
  await close();

  await servers.post('__fault', { path: GATEWAY, delay: 2000 });
  await page.context().setOffline(false);
  await expect.poll(() => asked(GATEWAY), { timeout: 20_000 }).toHaveLength(1);
  await press('That’s mine', row(3));
  await waiting.waitFor({ state: 'detached' });
  await press('Yes');
  for (const id of [2, 3]) await row(id).getByText('Back home').waitFor();

  const rows = await stored();
  expect([(await asked(GATEWAY)).map(clickedIn), (await asked('Content/Set')).length]).toEqual([['2', '3'], 2]);
  expect([rows[1][NAME], rows[1][STATUS], rows[46][NAME], rows[47]]).toEqual([
    'Golf umbrella',
    'waiting',
    'Toy <i>boat</i>',
    undefined,
  ]);
  expect(platform.storage.names().filter((name) => name.includes('harbour'))).toHaveLength(1);
  expect((await fetch(rows[46][PHOTO])).headers.get('content-type')).toBe('image/png');
  expect(failures).toEqual([]);
});

test('the line breaks after the servers have done the work: its replay does nothing twice', async () => {
  const station = await openStation({ user: 'desk' });
  const { page, failures } = station;
  const { open, row, press, save, stored, asked } = lostPropertyOf(station);
  const loseAnswerOf = (path: string) =>
    new Promise<void>((lost) => {
      const cut = async (route: Route) => {
        // Only browsers know the names below "localhost".
        const { host, port } = new URL(route.request().url());
        await route.fetch({ url: `http://127.0.0.1:${port}/${path}`, headers: { ...route.request().headers(), host } });
        await page.context().setOffline(true);
        await route.abort();
        lost();
      };
      page.route(`**/${path}`, cut, { times: 1 });
    });
  const confirm = async () => {
    await page.locator('.popup-classic').getByText('Confirm').click();
    await page.locator('.offline-waiting').waitFor();
  };
  const replay = async () => {
    await page.context().setOffline(false);
    await page.locator('.offline-waiting').waitFor({ state: 'detached' });
  };
  await open();
  await press('Report a find');
  loseAnswerOf('api/v4/Content/Set');
  await save('Toy boat');
  await confirm();
  await replay();
  expect(Object.values<any>(await stored()).filter((found) => found[NAME] === 'Toy boat')).toHaveLength(1);

  // This one first goes out as a task, and the line breaks again.
  await page.context().setOffline(true);
  await page.evaluate(() => new Promise((known) => kesto_is_offline(true, known, true)));
  await press('That’s mine', row(2));
  await press('Yes');
  await confirm();
  const lost = loseAnswerOf(GATEWAY);
  await page.context().setOffline(false);
  await lost;
  await page.locator('body[data-offline="1"]').waitFor();
  await replay();
  const [first, again] = (await asked(GATEWAY)).map(({ fields }: any) => fields);
  expect(again).toEqual({ ...first, retryAmount: '0' });
  await row(2).getByText('Back home').waitFor();
  expect(failures).toEqual([]);
});
