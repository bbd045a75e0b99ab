import { askServers } from './ask-servers';
import { startJourney } from './open-app';

/** A page with all scripts whose app proper doesn't start, so that only the test does something, and its platform. */
export async function openPlainPage({ path = '', hasOwnClock = false } = {}) {
  const { page, origin, platform, failures } = await startJourney();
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

  const servers = askServers(platform);
  return {
    page,
    origin,
    platform,
    failures,
    /** Loads the page again, as the next start of the app. */
    start,
    reports: async (): Promise<any[]> => (await servers.get('__reports')).body,
    asked: servers.asked,
    /** Orders what shall happen to the next requests. A text is sent as it is written. */
    async fail(fault: object | string): Promise<void> {
      const body = typeof fault === 'string' ? fault : JSON.stringify(fault);
      await servers.ask('POST', '__fault', {}, body);
    },
  };
}
