import type { Bench } from './bench';
import { takeDrawn, timePlainVue } from './plain-vue';

const FRAME = 1000 / 60;

/** Opens a basket of 100 lines, and draws the same lines by plain Vue; between the two, one line gets one more. */
export async function openBasket({ browser, origin }: Bench): Promise<{ all: number; one: number; others: number }> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(`${origin}/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52`);
  await page.locator('.kesto-element-articles').first().waitFor();
  await page.waitForFunction(() => globalThis.$DEFERRED?.deferred);
  const figures = await page.evaluate(async () => {
    const frame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
    const timed = async (step: () => void) => {
      await frame();
      const start = performance.now();
      step();
      await Promise.resolve().then(() => {});
      $('.item-container').height();
      return performance.now() - start;
    };

    const entries = Array.from({ length: 100 }, (_, place) => vrel.basket.createObject(503, `For seat ${place}`));
    basket[5] = Object.fromEntries(entries.map((entry) => [tools.rand_string(20), entry]));
    // The deferred script runs at its first use, which is no part of drawing.
    const { display } = vrel.basket;
    const open = await timed(display);

    const lines = $('.item-container');
    const line = lines.children()[50];
    const changes: MutationRecord[] = [];
    const observer = new MutationObserver((records) => changes.push(...records));
    observer.observe(lines[0], { subtree: true, childList: true, attributes: true, characterData: true });
    const more = await timed(() => $(line).find('.plus')[0].click());
    await frame();
    observer.disconnect();
    if (Object.keys(basket[5]).length !== 101) throw new Error('The article was not added.');
    return { open, more, others: changes.filter(({ target }) => !line.contains(target)).length };
  });
  const plain = await timePlainVue(page, await takeDrawn(page, '.item-container'));
  await page.close();
  return { all: figures.open / (plain.compile + plain.draw), one: figures.more / FRAME, others: figures.others };
}
