import { expect, test } from 'vitest';
import { startJourney } from './support/open-app';
import { openPlainPage } from './support/plain-page';
import { openStation, stationRuns } from './support/station';

test('a logout ends the session at the platform and starts the same app anew', async () => {
  const config = 'com.vrelhaven.demo&station=1';
  const { page, origin } = await openPlainPage();
  await page.evaluate((path) => history.replaceState(null, '', path), `/?config=${encodeURIComponent(config)}&lang=de`);
  const isLoggedIn = (tokens: object) =>
    page.evaluate(async (tokens) => {
      const reply = await $.ajax('/api/__TOKENIZER__/VerifyToken', { method: 'POST', headers: tokens as any });
      return reply.auth[1];
    }, tokens);

  const tokens = await page.evaluate(async () => {
    const fields = { app_id: 'demo', username: 'kitchen', password: 'kitchen-demo', type: 'station' };
    const { Token1, Token2 } = await $.post('/api/token/get', fields);
    const tokens = { 'x-kesto-token1': Token1, 'x-kesto-token2': Token2 };
    for (const [key, value] of Object.entries(tokens)) vrel.cookie.set(key, value);
    vrel.cookie.set('appData', '{}');
    vrel.cookie.set('fqdn', fqdn);
    return tokens;
  });
  expect(await isLoggedIn(tokens)).toBe(true);
  await Promise.all([page.waitForURL((url) => !url.searchParams.has('lang')), page.evaluate(() => login.logout())]);
  expect(page.url()).toBe(`${origin}/?config=${encodeURIComponent(config)}`);
  expect(await isLoggedIn(tokens)).toBe(false);
  expect(await page.evaluate(() => login.isLoggedIn())).toBe(false);
});

test('only a session makes a station: a preview is for guests, and so is a browser that has logged out', async () => {
  const { page, origin, failures } = await openStation();
  const offer = page.getByText('Restaurant', { exact: true });
  await page.goto(`${origin}/?preview`);
  await offer.waitFor();
  await page.evaluate(() => vrel.cache.app.save(true)); // as each change of content does
  await page.goto(origin);
  await stationRuns(page);
  await page.evaluate(() => {
    const ofOtherTab = JSON.stringify(app);
    login.logout(true);
    localStorage.setItem('app', ofOtherTab);
  });
  await page.reload();
  await offer.waitFor();
  expect([await page.evaluate(() => JSON.parse(localStorage.app).station_enabled), failures]).toEqual([false, []]);
});

test('what was kept for work without a connection leaves the device with its user', async () => {
  const { page, origin } = await startJourney();
  await page.goto(origin);
  await page.evaluate(() => new Promise((done) => vrel.forage.set('orders.1', 'kept', done)));
  const kept = () => page.evaluate(() => new Promise((done) => vrel.forage.get('orders.1', done)));
  await page.reload();
  expect(await kept()).toBe('kept');
  await page.evaluate(() => login.logout(true));
  await page.reload();
  await expect.poll(kept).toBe(null);
});
