import type { Page } from 'playwright-core';

type Point = [x: number, y: number];

const STEPS = 10;

/** Draws a finger over the screen, in small steps as a person does. */
export async function drag(page: Page, [fromX, fromY]: Point, [toX, toY]: Point, duration = 150): Promise<void> {
  const browser = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', { x: fromX, y: fromY });
  for (let step = 1; step <= STEPS; step++) {
    await page.waitForTimeout(duration / STEPS);
    const part = step / STEPS;
    await touch('touchMove', { x: fromX + (toX - fromX) * part, y: fromY + (toY - fromY) * part });
  }
  await touch('touchEnd');
  await browser.detach();
}
