import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openStation } from './support/station';

async function openDesk() {
  const station = await openStation({ user: 'desk' });
  const { page, servers } = station;
  const dialog = page.locator('[data-orm-form="guest_visit"]');
  return {
    ...station,
    dialog,
    field: (name: string) => dialog.getByRole('textbox', { name, exact: true }),
    press: (name: string) => dialog.getByRole('button', { name: new RegExp(`^${name}`) }).click(),
    stored: async () => (await servers.post('api/Content/Get', { data: ['guest_visit'] })).body.guest_visit[0],
  };
}

const openVisit = (page: Page, id = '', options = {}) =>
  page.evaluate(([id, options]) => vrel.orm.new('guest_visit', !!id, id, '', '', '', '', options), [
    id,
    options,
  ] as const);

test('a record is made and changed in the form that the server defines, refused once and failed once', async () => {
  const { page, servers, dialog, field, press, stored, failures } = await openDesk();
  const notice = (words: string) => page.getByRole('dialog').filter({ hasText: words });

  // The server is the only one to ask for the name.
  await openVisit(page, '', { disable_required: true, use_v4: true });
  await field('E-mail').fill('party@example.com');
  await field('Known guest').fill('mira');
  await press('Choose');
  await press('Create');
  await notice('Guest is missing').getByRole('button', { name: 'Close' }).click();
  await field('Guest').fill('Birthday party');
  await press('Create');
  await dialog.waitFor({ state: 'detached' });
  expect(await stored()).toMatchObject({ 1: { name: 'Birthday party', email: 'party@example.com', guest: '7' } });

  await page.evaluate(() => new Promise((read) => vrel.orm.getEditData('guest_visit', 1, read)));
  await openVisit(page, '1', { use_v4: true });
  await field('Guest').fill('Wedding');
  await servers.post('__fault', { path: 'api/v4/Content/Set', status: 503 });
  await press('Save');
  await notice('No connection').getByRole('button', { name: 'Close' }).click();
  expect([await field('Guest').inputValue(), (await stored())[1].name]).toEqual(['Wedding', 'Birthday party']);
  await press('Save');
  await dialog.waitFor({ state: 'detached' });
  expect(Object.values(await stored())).toMatchObject([{ name: 'Wedding', guest: '7' }]);
  expect([await page.evaluate(() => localCache.guest_visit[0][1].name), failures]).toEqual(['Wedding', []]);
});

test('a stored join is saved before its row has come', async () => {
  const { page, servers, dialog, field, press, stored } = await openDesk();
  await servers.post('api/Content/Set', { t: 'guest_visit', v: '[{"name":"Lunch"},{"guest":"7"},{"again":1}]' });
  await page.evaluate(() => new Promise((read) => vrel.orm.getEditData('guest_visit', 1, read)));
  await page.route('**/Data/RFT/Get*', () => {}); // never answered

  await openVisit(page, '1');
  await field('Guest').fill('Dinner');
  expect(await dialog.locator('[data-col="guest"]').innerText()).not.toContain('Mira');
  await press('Save');
  await dialog.waitFor({ state: 'detached' });
  expect(await stored()).toMatchObject({ 1: { name: 'Dinner', guest: '7' } });
});
