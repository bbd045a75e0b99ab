/*
 * Has the app draw 500 made-up articles into a menu of its own, then changes the price of one in
 * the cache, and compares the drawing with plain Vue's on the same page. The clock includes
 * layout, but not the frame between the two steps.
 */
import type { Bench } from './bench';
import { takeDrawn, timePlainVue } from './plain-vue';

declare let localCache: Record<string, any>;

/**
 * In ms: a change that takes 8.3 ms counts as half a frame.
 */
const FRAME = 1000 / 60;

/** Draws 500 articles as a long menu does, and the same markup by plain Vue; then changes one price. */
export async function drawArticles({ browser, origin }: Bench): Promise<{ all: number; one: number }> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(`${origin}/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52`);
  await page.locator('.kesto-element-articles').first().waitFor();
  const times = await page.evaluate(async () => {
    // The timeout set within the frame's callback ends after that frame's rendering, so the first
    // drawing's paint doesn't fall into the time of the change.
    const frame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

    const rows: Record<string, any> = {};
    for (let id = 10_000; id < 10_500; id++)
      rows[id] = { ...localCache.articles[501], id_menu: id, menu_price: `${id / 100}` };
    Object.assign(localCache.articles, rows);
    const menu = $('<div id="long-menu">').appendTo(document.body);
    let start = performance.now();
    for (const id of Object.keys(rows)) vrel.play.article(id, menu, { bind: { element: () => {} } });
    menu.height();
    const app = performance.now() - start;
    await frame();

    start = performance.now();
    // Keys that are whole numbers are listed in ascending order, so child 250 belongs to id
    // 10,250.
    const changed = menu.children().eq(250);
    const before = changed.text();
    localCache.articles[10_250].menu_price = '1.23';
    await Promise.resolve().then(() => {});
    menu.height();
    const change = performance.now() - start;
    if (changed.text() === before) throw new Error('The changed price does not show.');
    return { app, change };
  });
  const plain = await timePlainVue(page, await takeDrawn(page, '#long-menu'));
  await page.close();
  // Both have a template to read.
  return { all: times.app / (plain.compile + plain.draw), one: times.change / FRAME };
}
