import { rm, writeFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import type { Bench } from './bench';

/** The code on a table: it opens with the dishes of one category. */
const TABLE = '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52';
const STATIC_PAGE = 'dist/app/static.html';

/** A guest's very first visit, from the tap on the link to the first dish, as a share of what the files alone take. */
export async function firstDish({ browser, origin }: Bench): Promise<number> {
  const [appTime, files] = await visit(browser, async (page) => {
    await page.goto(origin + TABLE, { waitUntil: 'commit' });
    const shown = await page.waitForFunction(() => {
      const dish = document.querySelector('.kesto-element-articles');
      return dish?.textContent?.trim() && performance.now();
    });
    const names = await page.evaluate(() =>
      performance.getEntriesByType('resource').map(({ name }) => new URL(name, location.href).pathname),
    );
    return [Number(await shown.jsonValue()), names] as const;
  });

  await writeFile(STATIC_PAGE, staticPage(files));
  const staticTime = await visit(browser, async (page) => {
    await page.goto(`${origin}/app/static.html`, { waitUntil: 'load' });
    return page.evaluate(() => (performance.getEntriesByType('navigation')[0] as any).loadEventStart as number);
  });
  await rm(STATIC_PAGE);
  return appTime / staticTime;
}

async function visit<T>(browser: Bench['browser'], look: (page: Page) => Promise<T>): Promise<T> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const result = await look(await context.newPage());
  await context.close();
  return result;
}

/** All but the start-up, which would start the app here as well. */
function staticPage(files: string[]): string {
  const tags = files.map((file) => {
    if (file.endsWith('.css')) return `<link rel="stylesheet" href="${file}">`;
    if (file.endsWith('.js')) return file.includes('/pages/index') ? '' : `<script src="${file}"></script>`;
    return /\.(svg|png|jpe?g)$/.test(file) ? `<img src="${file}">` : '';
  });
  return `<!doctype html><body>${tags.join('')}</body>`;
}
