import { expect, test } from 'vitest';
import { openKit } from './support/kit';

test("the guest's menu pushes the page aside, and a tap on the page brings it back", async () => {
  const page = await openKit('Menus');
  await page.tap("text=Guest's menu");
  const places = () =>
    page.evaluate(() => {
      const left = (selector: string) =>
        Math.round(document.querySelector(selector)?.getBoundingClientRect().left ?? 0);
      return { menu: left('#menu'), page: left('#slider'), window: innerWidth };
    });
  await expect.poll(places).toEqual({ menu: 0, page: 312, window: 390 });
  await page.keyboard.press('Tab');
  expect(await page.evaluate(() => document.activeElement?.textContent)).toContain('Change language');
  await page.locator('#menu:not(.animated)').waitFor(); // while it moves, nothing closes it
  await page.touchscreen.tap(370, 400);
  await expect.poll(places).toEqual({ menu: 0, page: 0, window: 390 });
  expect(await page.isVisible('#menu')).toBe(false);
});
