import { rm, writeFile } from 'node:fs/promises';
import type { BrowserContext, Page } from 'playwright-core';
import type { Bench } from './bench';
import { startSlowLine } from './slow-line';

/** A cheap phone: so many times slower than this machine, on such a line. */
const SLOWDOWN = 4;
const LINE = { bitsPerSecond: 1_600_000, roundTrip: 150 };

/** The code on a table opens with the dishes of one category; the app's own address with its first slide or offer. */
export const LINKS = { table: '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52', start: '/' };
const FIRST_SCREEN = '.kesto-element-articles, .kesto-element-offers';
const STATIC_PAGE = 'dist/app/static.html';

/** Seconds from the tap on a link to the first screen: at a guest's first visit, at the next, and for a static page. */
export async function firstDish(bench: Bench, link: string): Promise<[first: number, later: number, plain: number]> {
  const [first, later] = await onPhone(bench, async (phone) => {
    const first = await visit(phone, bench.origin + link, async (page) => {
      await writeFile(STATIC_PAGE, await page.evaluate(standstill));
      // The guest stays for a while, in which the rest of the app arrives.
      await page.waitForFunction(() => vrel.firebase.fb && $DEFERRED?.tools);
    });
    return [first, await visit(phone, bench.origin + link)];
  });
  const plain = await onPhone(bench, (phone) => visit(phone, `${bench.origin}/app/static.html`));
  await rm(STATIC_PAGE);
  return [first, later, plain];
}

async function onPhone<T>({ browser }: Bench, use: (phone: BrowserContext) => Promise<T>): Promise<T> {
  const { server, stop } = await startSlowLine(LINE);
  const phone = await browser.newContext({ viewport: { width: 390, height: 844 }, isMobile: true, proxy: { server } });
  const result = await use(phone);
  await phone.close();
  stop();
  return result;
}

async function visit(phone: BrowserContext, address: string, stay?: (page: Page) => Promise<void>): Promise<number> {
  const page = await phone.newPage();
  await (await phone.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  // With a debugger attached, as here and on no guest's phone, each line of the log has its call stack worked out.
  await page.addInitScript('console.log = () => {}');
  // The clock stops in the first frame that shows it. Until then the page is left alone: polling would slow it down.
  await page.addInitScript(`new MutationObserver((_, observer) => {
    if (!document.querySelector('${FIRST_SCREEN}')) return;
    observer.disconnect();
    requestAnimationFrame(function look() {
      if (document.querySelector('${FIRST_SCREEN}').offsetHeight) console.debug(performance.now());
      else requestAnimationFrame(look);
    });
  }).observe(document, { childList: true, subtree: true })`);
  const shown = page.waitForEvent('console', (message) => message.type() === 'debug');
  await page.goto(address, { waitUntil: 'commit' });
  const shownAt = (await shown).text();
  await stay?.(page);
  await page.close();
  return Number(shownAt) / 1000;
}

/** The page as it stands, without its scripts. */
function standstill(): string {
  const copy = document.documentElement.cloneNode(true) as HTMLElement;
  for (const script of copy.querySelectorAll('script')) script.remove();
  return `<!doctype html>${copy.outerHTML}`;
}
