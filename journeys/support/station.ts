import type { Page } from 'playwright-core';
import { onTestFinished } from 'vitest';
import { askServers } from './ask-servers';
import { type Journey, startJourney } from './open-app';

interface Options {
  /** The desk has every permission, the bar none. */
  user?: 'kitchen' | 'desk' | 'bar';
  /** A second browser at the platform of this journey, such as a guest's from `visitApp`. */
  beside?: Pick<Journey, 'page' | 'platform'>;
  /** More parameters of the address, each with its "&". */
  query?: string;
  before?: (page: Page) => Promise<unknown>;
}

/** Staff of the demo restaurant have logged in, and their station runs. A reload resumes the session. */
export async function openStation({ user = 'kitchen', beside, query = '', before }: Options = {}) {
  const { page, platform } = beside ? await secondBrowser(beside) : await startJourney({ screen: 'desktop' });
  const origin = `http://demo.localhost:${platform.port}`;
  const failures: string[] = [];
  page.on('pageerror', ({ message }) => {
    if (!message.includes('developer-function')) failures.push(message);
  });
  await before?.(page);
  await page.goto(`${origin}/?preview&h=demo&r=station&n=${user}&p=${user}-demo${query}`);
  await stationRuns(page);
  await page.evaluate((address) => history.replaceState(history.state, '', address), `/?station${query}`);
  return {
    page,
    origin,
    platform,
    servers: askServers(platform),
    /** Errors that nobody caught. */
    failures,
  };
}

/** Waits until the start has ended, after a login or a reload. */
export async function stationRuns(page: Page): Promise<void> {
  await page.waitForFunction(() => globalThis.app?.station_enabled && app.init.finished);
}

async function secondBrowser({ page, platform }: Pick<Journey, 'page' | 'platform'>) {
  const browser = page.context().browser();
  if (!browser) throw new Error('The first browser has gone.');
  const context = await browser.newContext({ viewport: { width: 1280, height: 800 } });
  onTestFinished(() => context.close());
  return { page: await context.newPage(), platform };
}
