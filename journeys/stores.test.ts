import { expect, test, vi } from 'vitest';
import { TROUBLES } from './support/broken-stores';
import { becomeGuest, signIn } from './support/customers';
import { visitApp } from './support/guest';

// Some visits wait for the database in real time.
vi.setConfig({ testTimeout: 60_000 });

test.each(Object.entries(TROUBLES))('%s: a guest sees the dishes, and can be a customer', async (_name, before) => {
  const { page, names, open, failures } = await visitApp({ screen: 'desktop', before });
  await expect.poll(names).toContain('Restaurant');
  await open('Restaurant');
  await open('Mains');
  await expect.poll(names).toEqual(['Harbour burger', 'Saffron risotto']);
  await becomeGuest(page);
  await signIn(page);

  await page.reload();
  await expect.poll(names).toContain('Restaurant');
  expect(failures).toEqual([]);
});

test('while another tab holds the databases a guest goes on, and afterwards the device has lost nothing', async () => {
  const { page, names, failures } = await visitApp({ screen: 'desktop' });
  const customer = () => becomeGuest(page).then(() => page.evaluate(() => vrel.firebase.auth.user?.uid));
  const seesDishes = () => expect.poll(names).toContain('Restaurant');
  await seesDishes();
  const first = await customer();
  // It waits for its owner's word, so no replay touches it.
  const waiting = '[{"task":"refused","failures":3}]';
  await page.evaluate(
    (tasks) => new Promise((written) => vrel.forage.set('offline-cap-tasks', tasks, written)),
    waiting,
  );

  const other = await page.context().newPage();
  await other.goto(new URL('/app/integrity.json', page.url()).href);
  await other.evaluate(async () => {
    for (const name of ['keyval-store', 'vrel-secrets']) {
      const request = indexedDB.open(name);
      await new Promise((opened) => request.addEventListener('success', opened));
      const [storeName] = request.result.objectStoreNames;
      const store = request.result.transaction(storeName, 'readwrite').objectStore(storeName);
      const stayBusy = (): void => store.count().addEventListener('success', stayBusy);
      stayBusy();
    }
  });
  await page.reload();
  await seesDishes();
  expect(await customer()).not.toBe(first);
  await page.evaluate(() => vrel.forage.get('offline-cap-tasks', () => vrel.forage.set('offline-cap-tasks', '[]')));

  await other.close();
  const queue = () => page.evaluate(() => new Promise((read) => vrel.forage.get('offline-cap-tasks', read)));
  await expect.poll(queue).toBe(waiting);
  await page.evaluate(() => new Promise<void>((done) => vrel.firebase.auth.secrets.load(done)));
  await page.reload();
  await seesDishes();
  expect([await customer(), await queue()]).toEqual([first, waiting]);
  expect(failures).toEqual([]);
});
