import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { stationRuns } from './support/station';

const ORDER = { customer: 'uMira7f3kQ2xLp9sVb4nT8w', offer: 5, articles: [501] };

test('who logs out while everything is on its way leaves only what a logout keeps, and no way back in', async () => {
  const { page, servers, failures } = await visitApp({ path: '/?darida=demo-station-token', screen: 'desktop' });
  await stationRuns(page);
  const stored = () => page.evaluate(() => Object.keys(localStorage));
  // The page lives on until the platform has heard of the logout, and all else is answered before that.
  await servers.post('__fault', { path: 'api/__TOKENIZER__/Logout', delay: 6000 });
  for (const path of ['api', 'qkApi']) await servers.post('__fault', { path, times: 20, delay: 1000 });

  await page.evaluate(() => {
    const { polling, backend_user_types: session } = vrel.app;
    polling.poll();
    session.getContent(true, false, '9');
    session.auth.verifyToken(true, null, null, true);
    vrel.ask({ target: 'User/Meta/Get', answered: (reply) => vrel.storage.set('layouts', reply) });
    const question = { to: 'main' as const, target: 'custom_modules/Modules/Get' };
    vrel.ask({ ...question, offline: { method: 'cache' as const } });
    vrel.ask({ ...question, replayed: {}, answered: () => Object.assign(window, { isReplayed: true }) });
    vrel.forage.set('reply', 'still being written');
    for (const step of [1, 2]) history.pushState({ instanceId: step }, '', `#${step}`);
  });
  await page.evaluate(() => login.logout());
  const kept = await stored();
  await servers.post('__content', { app: 'demo' });
  await servers.post('__order', ORDER);
  await page.waitForFunction('window.isReplayed');
  await page.waitForTimeout(1000);
  const late = (await stored()).filter((key) => !kept.includes(key) && !key.startsWith('firebase:'));
  expect(late).toEqual([]);

  await page.waitForFunction('!window.isReplayed && window.app?.init?.finished');
  for (const _ of [1, 2]) await page.goBack();
  const offer = page.getByText('Restaurant', { exact: true });
  await offer.waitFor();
  await page.reload();
  await offer.waitFor();
  await expect.poll(() => page.evaluate(() => new Promise((read) => vrel.forage.get('reply', read)))).toBe(null);
  expect([await page.evaluate(() => login.qk_auth_setted()), failures]).toEqual([false, []]);
});
