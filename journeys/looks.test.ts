import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type Colour, contrast } from '../src/pure/colours';
import { askServers } from './support/ask-servers';
import { skipSlides } from './support/guest';
import { openKit } from './support/kit';
import { startJourney } from './support/open-app';
import { BURGER, basketOf, MAINS } from './support/ordering';
import { drag } from './support/touch';

/** The words in sight that are hard to read, each with its contrast to the nearest colour below it. */
async function faintWords(page: Page): Promise<string[]> {
  const words = await page.evaluate(() => {
    const isClear = (colour: string) => /^rgba.* 0\)$/.test(colour);
    const groundOf = (element: Element | null): string => {
      const ground = element ? getComputedStyle(element).backgroundColor : 'rgb(255, 255, 255)';
      return isClear(ground) ? groundOf(element?.parentElement ?? null) : ground;
    };
    const found: [word: string, colour: string, ground: string][] = [];
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const [text, element] = [texts.currentNode.textContent?.trim(), texts.currentNode.parentElement as Element];
      const { left, top, width, height } = element.getBoundingClientRect();
      const isOnTop = element.contains(document.elementFromPoint(left + width / 2, top + height / 2));
      if (text && isOnTop) found.push([text, getComputedStyle(element).color, groundOf(element)]);
    }
    return found;
  });
  if (words.length < 5) return ['too few words'];
  const read = (colour: string) => colour.match(/[\d.]+/g)?.map(Number) as unknown as Colour;
  return words
    .map(([word, colour, ground]) => [word, contrast(read(colour), read(ground))] as const)
    .filter(([, reached]) => reached < 4.5)
    .map(([word, reached]) => `${word}: ${reached.toFixed(1)}`);
}

test('a dark business without pictures begins with its offers, and all its words can be read', async () => {
  const { page, origin, platform } = await startJourney();
  const servers = askServers(platform);
  const colours = {
    background: '#1b1b1bff',
    mobile_color: 'gold',
    'social-head': '#0000',
    'button-green': 'hsl(45 90% 50%)',
  };
  for (const [name, value] of Object.entries(colours))
    await servers.post('__set', { path: `hotel_data/hkDemo01/settings/global_settings/${name}`, value });
  for (const id of [1, 15, 16, 17]) await servers.post('__content', { app: 'demo', table: 'pics', id, values: '' });

  await skipSlides(page);
  await page.goto(origin);
  const offers = page.locator('.kesto-element-offers');
  await offers.first().waitFor();
  expect(await offers.filter({ has: page.locator('[data-designer="cart_pic"]:visible') }).count()).toBe(0);
  await expect.poll(() => faintWords(page)).toEqual([]);

  await page.goto(origin + MAINS);
  const basket = basketOf(page);
  await basket.add(BURGER);
  await expect.poll(() => faintWords(page)).toEqual([]);
  await basket.open();
  await basket.dialog.locator('.order-button').waitFor();
  await expect.poll(() => faintWords(page)).toEqual([]);
});

test('on a phone that is turned, an intro slide scrolls to its button', async () => {
  const { page, origin } = await startJourney({ app: 'bakery' });
  await page.goto(origin);
  await page.locator('#main').first().waitFor();
  await page.waitForFunction(() => getComputedStyle(document.querySelector('#main') as Element).overflow === 'hidden');
  await page.setViewportSize({ width: 844, height: 390 });
  const top = async () => (await page.getByText('Come in').boundingBox())?.y;
  await expect.poll(top).toBeGreaterThan(390);
  // How far a page glides on after a drag is up to the machine.
  await expect.poll(() => drag(page, [300, 330], [300, 50]).then(top)).toBeLessThan(330);
});

test('on a phone that is turned, the name of an offer is in sight with its picture', async () => {
  const { page, origin } = await startJourney();
  await skipSlides(page);
  await page.setViewportSize({ width: 667, height: 375 });
  const isAboveBar = async (name: string) => {
    const [words, bar] = [page.locator(name).first(), page.locator('.kesto-element-bars')];
    await words.waitFor();
    const [{ y, height }, { y: end }] = (await Promise.all([words.boundingBox(), bar.boundingBox()])) as DOMRect[];
    return y + height <= end;
  };
  await page.goto(origin);
  await expect.poll(() => isAboveBar('[data-designer=cart_name]')).toBe(true);
  await page.goto(origin + MAINS);
  await expect.poll(() => isAboveBar('[data-designer=title]')).toBe(true);
});

test('in high contrast all that is drawn by its ground can be seen, and what is chosen has a ring', async () => {
  const page = await openKit('Bars,Tiles,Choices,Fields,Form fields,Rich text,Tables', 'desktop', (page) =>
    page.emulateMedia({ forcedColors: 'active' }),
  );
  const chosen = page.locator('.grid-entry.checked, .kesto-ele-square[data-checked="1"], .kesto-ele-box.active');
  await chosen.first().waitFor();
  const found = await page.evaluate(() => {
    const ground = getComputedStyle(document.body).backgroundColor;
    // A tick lies on a ground of its own.
    const drawn = [...document.querySelectorAll('.kit :not(.checked, :checked)')].flatMap((element) =>
      [null, '::before', '::after'].flatMap((part) => {
        const { maskImage, backgroundColor, display } = getComputedStyle(element, part);
        const isDrawn = maskImage.startsWith('url') && display !== 'none' && element.getClientRects().length > 0;
        return isDrawn ? [{ name: element.className + (part ?? ''), backgroundColor }] : [];
      }),
    );
    return [drawn.length > 100, ...drawn.filter((icon) => icon.backgroundColor === ground).map(({ name }) => name)];
  });
  expect(found).toEqual([true]);
  const rings = await chosen.evaluateAll((tiles) => tiles.map((tile) => getComputedStyle(tile).outlineStyle));
  expect([...new Set(rings)]).toEqual(['solid']);
});
