import { rm, writeFile } from 'node:fs/promises';
import type { Bench } from './bench';
import { newPhone } from './phone';
import { startSlowLine } from './slow-line';

const LINE = { bitsPerSecond: 1_600_000, roundTrip: 150 };

/** The code on a table opens with the dishes of one category; the app's own address with its first slide or offer. */
export const LINKS = { table: '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52', start: '/' };
const FIRST_SCREEN = '.kesto-element-articles, .kesto-element-offers';
const STATIC_PAGE = 'dist/app/static.html';

type Phone = Awaited<ReturnType<typeof newPhone>>;

/** Seconds from the tap on a link to the first screen: at a guest's first visit, at the next, and for a static page. */
export async function firstDish(bench: Bench, link: string): Promise<[first: number, later: number, plain: number]> {
  const [first, later] = await onPhone(bench, async (phone) => {
    const first = await visit(phone, bench.origin + link, async (evaluate) => {
      await writeFile(STATIC_PAGE, await evaluate(`(${standstill})()`));
      // The guest stays for a while, in which the rest of the app arrives.
      await evaluate(`new Promise((done) => {
        setInterval(() => vrel.firebase.fb && globalThis.$DEFERRED?.tools && done(), 100);
      })`);
    });
    return [first, await visit(phone, bench.origin + link)];
  });
  const plain = await onPhone(bench, (phone) => visit(phone, `${bench.origin}/app/static.html`));
  await rm(STATIC_PAGE);
  return [first, later, plain];
}

async function onPhone<T>({ browser }: Bench, use: (phone: Phone) => Promise<T>): Promise<T> {
  const { server, stop } = await startSlowLine(LINE);
  const phone = await newPhone(browser, server);
  const result = await use(phone);
  await phone.close();
  stop();
  return result;
}

async function visit(
  phone: Phone,
  address: string,
  stay?: (evaluate: (expression: string) => Promise<any>) => Promise<void>,
): Promise<number> {
  const page = await phone.open(address);
  const shownAt = await page.evaluate(`(${whenShown})(${JSON.stringify(FIRST_SCREEN)})`);
  await stay?.(page.evaluate);
  await page.close();
  return shownAt / 1000;
}

/** The clock stops in the first frame that shows it. Until then the page is left alone: polling would slow it down. */
function whenShown(selector: string): Promise<number> {
  const isShown = () => !!document.querySelector<HTMLElement>(selector)?.offsetHeight;
  return new Promise((shown) => {
    const look = (): unknown => (isShown() ? shown(performance.now()) : requestAnimationFrame(look));
    const observer = new MutationObserver(() => {
      if (!document.querySelector(selector)) return;
      observer.disconnect();
      requestAnimationFrame(look);
    });
    observer.observe(document, { childList: true, subtree: true });
  });
}

/** The page as it stands, without its scripts. */
function standstill(): string {
  const copy = document.documentElement.cloneNode(true) as HTMLElement;
  for (const script of copy.querySelectorAll('script')) script.remove();
  return `<!doctype html>${copy.outerHTML}`;
}
