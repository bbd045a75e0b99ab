/*
 * Drives a page of the kit with real mouse movements to check the four handle plug-ins on two
 * absolutely placed boxes. Callbacks in the page report through the exposed function into one
 * list, in which the order of the pulls can be read. A second pass destroys the plug-ins and looks
 * for leftovers.
 */
import { expect, test } from 'vitest';
import { openKit } from './support/kit';

test('an element is moved, resized, rounded and rotated by its handles, and loses them without a trace', async () => {
  const page = await openKit('Buttons', 'desktop');
  const told: unknown[][] = [];
  await page.exposeFunction('tell', (...values: unknown[]) => told.push(values));
  await page.evaluate(() => {
    const { draggable, radiusable, resizable, rotatable } = vrel.plugins;
    const { tell } = window as any;
    const style = 'position: absolute; left: 200px; top: 200px; width: 100px; height: 100px; padding: 10px';
    const [card, dropped] = ['card', 'dropped'].map((id) => vrel.ele.div('', '', { id, style }).prependTo('body'));
    draggable.ele(card, '', (left, top) => tell(left, top), '', '', '', '', { lockable: 1 });
    resizable.ele(card, true, '', (width, height) => tell(width, height));
    radiusable.ele(card, '', (radius) => tell(radius));
    draggable.destroy(draggable.ele(dropped)); // before the script has come
    rotatable.ele(dropped.css('left', 600), '', (angle) => tell(Math.round((angle * 180) / Math.PI)));
  });
  async function pull(handle: string, right: number, down: number): Promise<void> {
    await page.hover(handle);
    // Hovering leaves the pointer in the middle of the handle, so the target is that middle plus
    // the wanted distance. Measuring comes after the hover because hovering may scroll the page.
    const { x, y, width, height } = (await page.locator(handle).boundingBox()) as DOMRect;
    await page.mouse.down();
    await page.mouse.move(x + width / 2 + right, y + height / 2 + down, { steps: 3 });
    await page.mouse.up();
  }

  await pull('#card', 70, 70); // still locked
  await page.getByRole('button', { name: 'Lock or unlock' }).click();
  await pull('.ui-draggable-kesto-handle:not(.ui-draggable-locker)', 30, 40);
  await pull('.ui-resizable-se', 50, 20);
  await pull('.ui-radiusable-handle', -12, 0);
  await pull('.ui-rotatable-handle', 57, 75);
  expect(await page.locator('#card').boundingBox()).toEqual({ x: 230, y: 240, width: 150, height: 120 });
  // A pull while locked would have put [270, 270] first. Three mouse steps per pull still give one
  // report, here 200 + 30 and 200 + 40 for the move.
  await expect.poll(() => told).toEqual([[230, 240], [150, 120], ['12px'], [90]]);

  await page.evaluate(() => {
    const { draggable, radiusable, resizable, rotatable } = vrel.plugins;
    for (const kind of [draggable, radiusable, resizable, rotatable]) kind.destroy($('#card, #dropped'));
  });
  const traces = page.locator(':is(#card, #dropped):is(:not(:empty), [class*="ui-"], [data-resizable-id])');
  expect(await traces.count()).toBe(0);
});
