import type { Page } from 'playwright-core';
import { startJourney } from './open-app';

/** Opens the kit page with these sections, or with all for the empty text: drawing all takes seconds. */
export async function openKit(
  sections: string,
  screen: 'phone' | 'desktop' = 'phone',
  before?: (page: Page) => Promise<unknown>,
): Promise<Page> {
  const { page, origin } = await startJourney({ screen });
  await before?.(page);
  await page.goto(`${origin}/kit/kit.html${sections && `?section=${sections}`}`);
  return page;
}
