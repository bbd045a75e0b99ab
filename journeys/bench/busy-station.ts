/*
 * Fills the station with orders by plain requests, opens it in a page, and measures the frames
 * around three changes that come from outside the page. `watch` must look at the page before a
 * change is posted, so each call gets the change as a function. The first order serves twice: it
 * is set to running, and then finished, which has to come last as its card leaves.
 */
import type { Page } from 'playwright-core';
import type { Bench } from './bench';

const OPEN = 1000;
const ORDER = { customer: 'uMira7f3kQ2xLp9sVb4nT8w', offer: 5, articles: [501, 503, 506] };

/** A kitchen with 1,000 open orders of three dishes: one more comes, one is taken up, and the oldest is finished. */
export async function busyStation({ browser, origin }: Bench): Promise<number[]> {
  const post = async (name: string, fields: object): Promise<any> => {
    const address = `${origin.replace('demo.localhost', '127.0.0.1')}/${name}`;
    return (await fetch(address, { method: 'POST', body: JSON.stringify(fields) })).json();
  };
  const first = await post('__order', ORDER);
  // Starts at 1 because the first order is already there. Each waits for the one before, since the
  // id of the next group is worked out below: if the first is 7, the thousandth is 1006 and the
  // added one 7 + 1000 = 1007.
  for (let count = 1; count < OPEN; count++) await post('__order', ORDER);

  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  await page.goto(`${origin}/?darida=demo-station-token&no-banner=1`);
  // Soon after a login the content comes once more, with its version.
  await page.waitForFunction(() => globalThis.vrel?.storage?.get('clientVersion'));
  await page.waitForFunction((least) => document.querySelectorAll('.station-card').length >= least, OPEN);

  const card = (id: number) => `.station-card[data-id="${id}"]`;
  const setStatus = (rows: any[], status: string) => post('__status', { ids: rows.map((row) => row.id_order), status });
  const added = await watch(page, card(first.id_order_group + OPEN), () => post('__order', ORDER));
  const changed = await watch(page, `${card(first.id_order_group)} [data-status="running"]`, () =>
    setStatus(first.rows, 'running'),
  );
  const left = await watch(page, card(first.id_order_group), () => setStatus(first.rows, 'finished'));
  await page.close();
  await post('__reset', {});
  return [added.longest, changed.longest, left.longest, added.seconds];
}

/** Times all frames from the change until the element has come or gone, and ten more. */
async function watch(page: Page, selector: string, change: () => Promise<unknown>) {
  // The promise is wrapped in an object, since a bare one would be awaited here, before the change
  // is even posted. The last line of `watch` awaits it.
  const watching = await page.evaluateHandle((selector) => {
    const frame = () => new Promise<number>((drawn) => requestAnimationFrame(() => drawn(performance.now())));
    const wasThere = !!document.querySelector(selector);
    const run = async () => {
      const start = await frame();
      let [last, longest, seconds] = [start, 0, 0];
      // The countdown stands still while `seconds` is 0, so frames are timed for as long as the
      // change takes to show.
      for (let more = 10; more > 0; more -= seconds ? 1 : 0) {
        const now = await frame();
        [longest, last] = [Math.max(longest, now - last), now];
        if (!seconds && !!document.querySelector(selector) !== wasThere) seconds = (now - start) / 1000;
        // Ends the loop if the change never shows.
        if (now - start > 30_000) throw new Error(`${selector} has not changed.`);
      }
      return { longest, seconds };
    };
    return { result: run() };
  }, selector);
  await change();
  return watching.evaluate(({ result }) => result);
}
