import type { Page } from 'playwright-core';
import type { Bench } from './bench';

/** The app at rest on a desktop, under an empty box that fills the window. */
export async function openApp({ browser, origin }: Bench): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  await page.goto(origin, { waitUntil: 'networkidle' });
  await page.waitForFunction('window.$DEFERRED?.tools && vrel.qable');
  await page.evaluate(
    () => void $('<div id="box">').css({ position: 'fixed', inset: 0, zIndex: 9999 }).appendTo('body'),
  );
  return page;
}
