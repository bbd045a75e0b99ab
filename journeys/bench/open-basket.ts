import type { Page } from 'playwright-core';
import type { Bench } from './bench';
import { takeDrawn, timePlainVue } from './plain-vue';

const FRAME = 1000 / 60;

/**
 * Opens a basket of 100 lines, and gives one of them one more. Plain Vue draws the same lines in the same dialog, on a
 * page of its own: whoever came second would find fonts, icons and styles ready.
 */
export async function openBasket(bench: Bench): Promise<{ all: number; one: number; others: number }> {
  const page = await openMenu(bench);
  const figures = await page.evaluate(async () => {
    const frame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
    const timed = async (step: () => void) => {
      await frame();
      const start = performance.now();
      step();
      await Promise.resolve().then(() => {});
      document.body.getBoundingClientRect();
      return performance.now() - start;
    };

    const entries = Array.from({ length: 100 }, (_, place) => vrel.basket.createObject(503, `For seat ${place}`));
    basket[5] = Object.fromEntries(entries.map((entry) => [tools.rand_string(20), entry]));
    const open = await timed(vrel.basket.display);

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
  await page.evaluate(() => void $('.item-container').before('<div data-list>'));
  const drawn = await takeDrawn(page, '.item-container');
  const around = await page.locator('[data-basket]').evaluate((dialog) => dialog.outerHTML);
  await page.close();

  const other = await openMenu(bench);
  const plain = await timePlainVue(other, { ...drawn, around });
  await other.close();
  return { all: figures.open / (plain.compile + plain.draw), one: figures.more / FRAME, others: figures.others };
}

async function openMenu({ browser, origin }: Bench): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(`${origin}/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52`);
  await page.locator('.kesto-element-articles').first().waitFor();
  // The deferred script runs at its first use, which is no part of drawing.
  await page.waitForFunction(() => globalThis.$DEFERRED?.deferred && !!vrel.basket.display);
  return page;
}
