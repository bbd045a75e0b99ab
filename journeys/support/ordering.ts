import type { Page } from 'playwright-core';
import type { OrderRow } from '../../src/types/orders';
import type { askServers } from './ask-servers';

/** The code on a table, which leads to the mains. */
export const MAINS = '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52';
export const [BURGER, RISOTTO] = [503, 504];
const LAST_OF_THE_DEMO = 5003;

/** What a guest does with the basket in one tab. */
export function basketOf(page: Page) {
  const dialog = page.locator('.vrelModal[data-basket]');
  const lines = dialog.locator('.item-container > div');
  return {
    dialog,
    line: (name: string) => lines.filter({ hasText: name }),
    lines: async () => (await lines.allInnerTexts()).map((text) => text.replace(/\s+/g, ' ').trim()),
    total: () => dialog.locator('.kesto-basket-total-amount').innerText(),
    count: () => page.locator('.kesto-element-bars [data-designer="mobile_basket_counter"]').innerText(),
    open: () => page.locator('[data-designer="bar_mobile_basket"]').click(),
    async add(id: number, size = 'Small', comment = '') {
      await page.locator(`.swiper-slide-active [data-id="${id}"] [data-designer="button"]`).click();
      await page.getByRole('radio', { name: size }).check();
      await page.getByLabel('Add a comment').fill(comment);
      await page.getByRole('button', { name: 'Add to tray' }).click();
      await page.locator('.order-options').waitFor({ state: 'detached' });
    },
  };
}

/** What a guest does on the road from the basket to the kitchen, in one tab. */
export function roadOf(page: Page) {
  const top = page.locator('.vrelModal[aria-hidden="false"]');
  const popup = page.locator('.popup-classic');
  /** The tile of a rule, or the wide button that stands for it where there is no other. */
  const rule = (name: string) =>
    top
      .locator(`[data-rule="${name}"] .kesto-ele-square, [data-rule="${name}"] + .kesto-btn-fat`)
      .filter({ visible: true });
  const pressOrder = () => top.locator('.order-button').click();
  const sitAt = async (table: string) => {
    await rule('table').click();
    await top.getByRole('textbox').fill(table);
    await top.locator('.order-rules-next').click();
  };
  return {
    /** The dialog that is shown. */
    top,
    rule,
    pressOrder,
    sitAt,
    /** From the open basket to the moment at which the order goes out. */
    async order() {
      await pressOrder();
      await sitAt('12');
      await rule('pay_on_site').click();
    },
    told: async () => (await popup.allInnerTexts()).join(' | ').replace(/\s+/g, ' ').trim(),
    dismiss: () => popup.getByRole('button').click(),
    /** The articles in the stored basket. */
    chosen: () =>
      page.evaluate(() =>
        Object.values(vrel.helpers.json.parse(vrel.storage.get('basket')))
          .flatMap((offer: any) => Object.values<any>(offer))
          .flatMap(({ id_menu }) => (id_menu ? Number(id_menu) : [])),
      ),
  };
}

/** The orders that have reached the staff since the platform started, each as its rows. */
export async function ordersInKitchen(servers: ReturnType<typeof askServers>): Promise<OrderRow[][]> {
  const { body } = await servers.post('api/Station/Orders/Get', {}, await servers.logIn('desk'));
  const rows = Object.values<OrderRow>(body.result.orders).filter((row) => +row.id_order_group > LAST_OF_THE_DEMO);
  const groups = new Set(rows.map((row) => row.id_order_group));
  return [...groups].map((group) => rows.filter((row) => row.id_order_group === group));
}
