import type { Page } from 'playwright-core';
import { askServers } from './ask-servers';
import { startJourney } from './open-app';

type Options = Parameters<typeof startJourney>[0] & { path?: string; before?: (page: Page) => Promise<unknown> };

/** A guest opens an app: what they see on the page that they are on, and what they do there. */
export async function visitApp({ path = '/', before, ...options }: Options = {}) {
  const { page, origin, platform, failures } = await startJourney(options);
  await before?.(page);
  await page.goto(origin + path);
  const shown = page.locator('.swiper-slide-active');
  const named =
    '[data-designer=cart_name], [data-designer=category_name], [data-designer=menu_name], [data-designer=text_link_btn_title]';
  return {
    page,
    platform,
    servers: askServers(platform),
    failures,
    names: async () =>
      (await shown.locator(named).filter({ visible: true }).allInnerTexts()).map((name) => name.trim()),
    title: () => shown.locator('[data-designer=title]').innerText(),
    open: (name: string) => shown.locator('[data-id]').getByText(name, { exact: true }).click(),
    back: () => page.locator('.kesto-element-headers').getByText('Back').click(),
    element: (kind: string, id: number) => shown.locator(`.kesto-element-${kind}[data-id="${id}"]`),
    popup: page.locator('.popup-classic'),
    isLoading: () => page.locator('.kesto-loader').isVisible(),
  };
}

/** For `before`: a phone begins with the offers, as a desktop does. */
export const skipSlides = (page: Page) => page.context().addInitScript('window.$NoSlides = true');
