import type { Page } from 'playwright-core';
import { askServers } from './ask-servers';
import { type Journey, startJourney } from './open-app';

interface Options {
  /** The bar has no permissions. */
  user?: 'kitchen' | 'desk' | 'bar';
  /** A second browser at the platform of this journey, such as a guest's from `visitApp`. */
  beside?: Pick<Journey, 'platform'>;
  /** More parameters of the address, each with its "&". */
  query?: string;
  before?: (page: Page) => Promise<unknown>;
}

/** Staff of the demo restaurant have logged in, and their station runs. A reload resumes the session. */
export async function openStation({ user = 'kitchen', beside, query = '', before }: Options = {}) {
  const { page, origin, platform, failures } = await startJourney({ screen: 'desktop', beside });
  await before?.(page);
  await page.goto(`${origin}/?preview&h=demo&r=station&n=${user}&p=${user}-demo${query}`);
  await stationRuns(page);
  await page.evaluate((address) => history.replaceState(history.state, '', address), `/?station${query}`);
  return { page, origin, platform, servers: askServers(platform), failures };
}

/** Waits until the start has ended, after a login or a reload. */
export async function stationRuns(page: Page): Promise<void> {
  await page.waitForFunction(() => globalThis.app?.station_enabled && app.init.finished);
}
