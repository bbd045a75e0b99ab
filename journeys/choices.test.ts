import { expect, test } from 'vitest';
import { openKit } from './support/kit';

async function openParty(screen: 'phone' | 'desktop') {
  const page = await openKit('Forms', screen);
  await page.getByRole('button', { name: 'Party' }).click();
  const dialog = page.getByRole('dialog', { name: 'Party' });
  return { page, dialog, list: (name: string) => dialog.getByRole('combobox', { name }) };
}

test('the keyboard alone chooses, adds a choice and rates, and leaves a read-only list as it is', async () => {
  const { page, dialog, list } = await openParty('desktop');
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  await list('House').focus();
  await press('ArrowDown');
  expect(await list('Room').locator('option').allTextContents()).toEqual(['Loft']);

  // Escape leaves the panel, not the form.
  await press('Tab', 'Tab', 'Tab', 'Enter', 'Escape', 'Enter');
  await page.keyboard.type('Christening\n');
  await press('Tab', 'Tab', 'ArrowDown');
  expect(await list('Host').evaluate((host) => host === document.activeElement)).toBe(true);

  const save = dialog.getByRole('button', { name: 'Save' });
  await save.press('Enter');
  expect(await dialog.getByRole('group', { name: 'Rating' }).innerText()).toContain('Required');
  await press('Tab', 'Tab', 'Tab', 'Space');
  expect(await dialog.getByRole('button', { pressed: true }).getAttribute('aria-label')).toBe('4 of 5');
  await save.press('Enter');
  expect(JSON.parse(await page.locator('.kit-values').innerText())).toEqual({
    house: '2',
    room: '3',
    occasion: 'Christening',
    menu: 'winter',
    host: 'mira',
    review: '{"words":"Lovely","stars":"4"}',
  });
});

test('on a phone a record is deleted after a question, and both dialogs go', async () => {
  const { page, dialog } = await openParty('phone');
  await dialog.getByRole('button', { name: 'Delete' }).tap();
  await page.getByRole('dialog', { name: 'Are you sure?' }).getByRole('button', { name: 'Delete' }).tap();
  await expect.poll(() => page.locator('.vrelModal').count(), { timeout: 5000 }).toBe(0);
});
