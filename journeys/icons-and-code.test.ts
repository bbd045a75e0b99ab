/*
 * Uses two fields of the kit, the icon picker and the code editor, on both screens and reads back
 * the value each one keeps.
 */
import { expect, test } from 'vitest';
import { openKit } from './support/kit';

test.each(['phone', 'desktop'] as const)(
  'on a %s, an icon is found by scrolling, and JSON is edited',
  async (screen) => {
    const page = await openKit('Form fields', screen);

    const icons = page.locator('[data-type="icons"]').first();
    const cells = icons.locator('.icon-div');
    await icons.getByRole('button', { name: 'Ionicons' }).click();
    // Twelve icons are there at first; focusing the last one scrolls to it and brings the next
    // twelve.
    for (const shown of [12, 24]) {
      await expect.poll(() => cells.count()).toBe(shown);
      await cells.last().focus();
    }
    await icons.getByRole('button', { name: 'pizza' }).click();
    expect(await icons.locator('[data-value]').getAttribute('data-value')).toBe('ion-pizza');

    const code = page.locator('[data-type="ace"]').first();
    await code.getByRole('button', { name: 'Edit' }).click();
    await page.locator('.cm-content').fill('{ "seats": ');
    await page.keyboard.press('Control+s');
    // Unfinished JSON is refused and the editor stays open, so its text can be filled anew. Valid
    // JSON is then kept without its spaces.
    await page.getByText('This is not valid JSON.').waitFor();
    await page.locator('.cm-content').fill('{ "seats": 4 }');
    await page.locator('.vrelModal').getByRole('button', { name: 'Save' }).click();
    expect(await code.locator('pre').textContent()).toBe('{"seats":4}');
  },
);
