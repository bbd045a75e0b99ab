import { startJourney } from './open-app';

/** A page with all scripts whose app proper doesn't start, so that only the test does something, and its platform. */
export async function openPlainPage({ path = '', hasOwnClock = false } = {}) {
  const { page, origin, platform } = await startJourney();
  await page.addInitScript(() => {
    if (window !== top) return; // a frame has no app
    document.addEventListener('DOMContentLoaded', () => {
      vrel.app.loadCallBack = () => Object.assign(window, { isReady: true });
    });
  });
  if (hasOwnClock) await page.clock.install();
  const start = async () => {
    await page.goto(origin + path);
    await page.waitForFunction('window.isReady');
    await page.evaluate(() => {
      fqdn = location.host;
      $('.firstLoader').remove();
    });
  };
  await start();

  const local = `http://localhost:${platform.port}`;
  const read = async (what: string): Promise<any[]> => (await fetch(`${local}/${what}`)).json();
  return {
    page,
    origin,
    platform,
    /** Loads the page again, as the next start of the app. */
    start,
    reports: () => read('__reports'),
    asked: async (path: string) => (await read('__log')).filter((entry) => entry.path === path),
    /** Orders what shall happen to the next requests. A text is sent as it is written. */
    async fail(fault: object | string): Promise<void> {
      const body = typeof fault === 'string' ? fault : JSON.stringify(fault);
      await fetch(`${local}/__fault`, { method: 'POST', body });
    },
  };
}
