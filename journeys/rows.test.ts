import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openKit } from './support/kit';

/** A form in a dialog with three rows and a box of tiles, all of which can be sorted. */
async function openForm(screen: 'phone' | 'desktop') {
  const page = await openKit('Buttons', screen);
  const form = await page.evaluateHandle(() => {
    const columns = {
      dishes: {
        type: 'rows',
        edit: 1,
        sortable: 1,
        hide_add_button: 1,
        values: { dish: { data: { name: { type: 'text' } } } },
      },
      seats: {
        type: 'grid',
        edit: 1,
        grid_show_only_selected: 1,
        values: { in: { name: 'Inside' }, out: { name: 'Terrace' } },
      },
    };
    const record = { dishes: ['Fish soup', 'Risotto', 'Lemon cake'].map((name) => ({ name })), seats: 'in,out' };
    const opened = new vrel.form('Menu', columns, record, '', null, true);
    opened.show();
    return opened;
  });
  await page.waitForFunction('window["drag-sorting"]');
  const order = () =>
    form.evaluate(({ helpers }) => [
      ...JSON.parse(helpers.easyCollect('dishes')).map(({ name }: { name: string }) => name),
      helpers.easyCollect('seats'),
    ]);
  return { page, order, grips: page.locator('.vrel-form-grip') };
}

async function middleOf(element: Locator): Promise<[number, number]> {
  await element.hover({ trial: true }); // waits until it stands still
  const { x, y, width, height } = (await element.boundingBox()) as DOMRect;
  return [x + width / 2, y + height / 2];
}

/** Holds the button down until the list has made room. */
async function pull(page: Page, from: Locator, to: Locator, hasMoved: () => Promise<unknown>): Promise<void> {
  const [start, end] = [await middleOf(from), await middleOf(to)];
  await page.mouse.move(...start);
  await page.mouse.down();
  await page.mouse.move(...end, { steps: 8 });
  await hasMoved();
  await page.mouse.up();
}

test('rows and tiles are sorted with the mouse, which still marks text in a row', async () => {
  const { page, order, grips } = await openForm('desktop');
  const inputs = page.locator('.rows-entry input');
  const [x, y] = await middleOf(inputs.nth(1));
  await inputs.first().hover({ position: { x: 4, y: 20 } });
  await page.mouse.down();
  await page.mouse.move(x + 50, y, { steps: 8 });
  expect(await page.locator('.sortable-chosen').count()).toBe(0);
  await page.mouse.up();
  await page.keyboard.type('Bread');

  const expected = ['Risotto', 'Bread', 'Lemon cake'];
  await pull(page, grips.first(), grips.nth(1), () => expect.poll(order).toEqual([...expected, 'in,out']));
  const tiles = page.locator('.grid-selectable > .grid-entry');
  await pull(page, tiles.first(), tiles.last(), () => expect.poll(order).toEqual([...expected, 'out,in']));
  // The drop is no tap, which would take the tile out of its box.
  expect(await order()).toEqual([...expected, 'out,in']);
});

test('a finger sorts a row that it has held, and doesn’t pull the sheet away with it', async () => {
  const { page, order, grips } = await openForm('phone');
  const [second, third] = [await middleOf(grips.nth(1)), await middleOf(grips.nth(2))];
  const browser = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[][]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: places.map(([x, y]) => ({ x, y })) });

  const sheet = page.locator('.vrelModal[data-swipe-close-v]'); // once it can be pulled away
  const place = await sheet.boundingBox();
  await touch('touchStart', second);
  await page.locator('.sortable-chosen').waitFor();
  for (let y = second[1]; y <= third[1] + 20; y += 15) await touch('touchMove', [second[0], y]);
  expect(await sheet.boundingBox()).toEqual(place);
  await expect.poll(order).toEqual(['Fish soup', 'Lemon cake', 'Risotto', 'in,out']);
  await touch('touchEnd');
});
