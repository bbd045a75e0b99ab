import type { Page } from 'playwright-core';
import { askServers } from './ask-servers';
import type { Journey } from './open-app';

export const SPA_PAGE = '/?pub=hkDemo01:::31&h-a-c-o=8';
const TABLE = '_custom_module_7';
export const [NAME, STATUS, PHOTO] = ['name', 'status', 'photo'].map((column) => `${TABLE}_${column}`);

/** What somebody sees of the demo's lost property, and does there. */
export function lostPropertyOf({ page, platform }: Pick<Journey, 'page' | 'platform'>) {
  const servers = askServers(platform);
  const rows = page.locator('[data-id="found"] > [data-datasource-row]');
  const press = (name: string, inside: Pick<Page, 'getByRole'> = page) =>
    inside
      .getByRole('button', { name: new RegExp(`^${name}(:|$)`) })
      .last()
      .click();
  return {
    rows,
    press,
    row: (id: number) => rows.and(page.locator(`[data-id="${id}"]`)),
    tableRow: (id: number) => page.locator(`.kesto-qable-row[data-id="${id}"]`),
    async open() {
      if (page.url().includes('station')) await page.getByText('Tools', { exact: true }).first().click();
      await page.getByText('Lost property').first().click();
      await rows.first().waitFor();
    },
    async close() {
      const dialog = await page.getByRole('dialog').last().elementHandle();
      await page.locator('.vrelModal-button-close').last().click();
      await dialog?.waitForElementState('hidden');
      // A click on this cover is repeated after scrolling, and without a line a table that scrolls says so.
      await page.locator('.invisible-prevent').first().waitFor({ state: 'detached' });
    },
    async choose(entry: string) {
      await press('Menu');
      await press(entry);
    },
    /** The form that is open. */
    async save(thing: string) {
      await page.locator('[data-orm-form]').getByRole('textbox').first().fill(thing);
      await page.locator('.vrelModal .createInsert').click();
    },
    /** The rows as the servers have them. */
    async stored(): Promise<Record<string, Record<string, string>>> {
      return (await servers.post('api/Content/Get', { data: [TABLE] })).body[TABLE][0];
    },
    asked: servers.asked,
  };
}
