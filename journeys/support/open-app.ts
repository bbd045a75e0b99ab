import { type Browser, chromium, type Page } from 'playwright-core';
import { onTestFinished } from 'vitest';
import { findChromium } from '../../build/install.js';
import { WRITTEN_AT } from '../../platform/demo/records';
import { startPlatform } from '../../platform/platform';

const SCREENS = { phone: { width: 390, height: 844 }, desktop: { width: 1280, height: 800 } };

/** One browser serves all journeys of a worker; each page has a store of its own. */
let browser: Promise<Browser> | undefined;

export interface Journey {
  page: Page;
  /** Address of the platform that this journey has for itself, as the page sees it. */
  origin: string;
  platform: Awaited<ReturnType<typeof startPlatform>>;
  /** Errors that nobody caught. */
  failures: string[];
}

interface Options {
  app?: string;
  screen?: keyof typeof SCREENS;
  /** A further browser at the platform of this journey. */
  beside?: Pick<Journey, 'platform'>;
  /** Nothing moves, and a second tap may follow at once: for long walks that are not about either. */
  isCalm?: boolean;
}

/** Starts a platform and a fresh browser profile. The page is still empty: `page.goto(origin)` opens the app. */
export async function startJourney({ app = 'demo', screen = 'phone', beside, isCalm }: Options = {}): Promise<Journey> {
  browser ??= chromium.launch({ executablePath: findChromium(), args: ['--allow-file-access-from-files'] });
  const platform = beside?.platform ?? (await startPlatform({ at: WRITTEN_AT }));
  const isPhone = screen === 'phone';
  const context = await (await browser).newContext({ viewport: SCREENS[screen], hasTouch: isPhone, isMobile: isPhone });
  onTestFinished(async () => {
    await context.close();
    if (!beside) await platform.stop();
  });
  const page = await context.newPage();
  if (isCalm) {
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.addInitScript(() => {
      const sheet = new CSSStyleSheet();
      sheet.replaceSync('.invisible-prevent { display: none }');
      document.adoptedStyleSheets.push(sheet);
    });
  }
  const failures: string[] = [];
  page.on('pageerror', ({ message }) => {
    // Each start ends by a warning for people who were talked into using the console.
    if (!message.includes('developer-function')) failures.push(message);
  });
  return { page, origin: `http://${app}.localhost:${platform.port}`, platform, failures };
}
