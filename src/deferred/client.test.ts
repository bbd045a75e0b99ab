import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { afterAll, expect, test, vi } from 'vitest';
import { servePage } from '../../journeys/support/unit/hosted-page';
import { connect as openClient } from './client';

const service = await servePage();
const PLACE = 'testdata/a/b/c';

/** The line between page and service. Its ends stay open when nothing comes through any more. */
const ends: [near: Socket, far: Socket][] = [];
const line = createServer((near) => {
  const far = connect(service.port, '127.0.0.1');
  near.pipe(far).pipe(near);
  ends.push([near, far]);
});
await new Promise<void>((listening) => line.listen(0, '127.0.0.1', listening));
options.hostedService.local = { host: 'localhost', port: (line.address() as AddressInfo).port };
afterAll(() => {
  vi.restoreAllMocks();
  for (const end of ends.flat()) end.destroy();
  line.close();
});

test('a page that wakes with a dead line connects anew, and shows what has changed meanwhile', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'] });
  const seen = vi.fn();
  service.database.write(PLACE, 'preparing');
  new vrel.firebase.database().expose().get(PLACE, 'on', 'value', (_key, value) => seen(value));
  await expect.poll(() => seen.mock.lastCall).toEqual(['preparing']);

  for (const [near, far] of ends) far.unpipe(near);
  service.database.write(PLACE, 'ready');
  const lookAwayFor = (time: number) => {
    for (const isHidden of [true, false]) {
      vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden);
      document.dispatchEvent(new Event('visibilitychange'));
      if (isHidden) vi.setSystemTime(Date.now() + time);
    }
  };
  const before = ends.length;
  lookAwayFor(10_000);
  await new Promise((passed) => setTimeout(passed, 100));
  expect(ends).toHaveLength(before);
  lookAwayFor(60_000);
  await expect.poll(() => seen.mock.lastCall).toEqual(['ready']);

  for (const [near, far] of ends) far.unpipe(near);
  service.database.write(PLACE, 'collected');
  // A computer that was closed over night: its page has been in sight all the time.
  vi.setSystemTime(Date.now() + 60_000);
  vi.advanceTimersByTime(5000);
  await expect.poll(() => seen.mock.lastCall).toEqual(['collected']);
});

test('of the hosts that the client has noted, only those beside its database are believed', () => {
  const notes = {
    'a.firebaseio.com': 's-1.firebaseio.com',
    'b.firebaseio.com': 's-1.stranger.example',
    'c.firebaseio.com': 'stranger.example/\u002e.firebaseio.com',
  };
  const keyOf = (database: string) => `firebase:host:${database}`;
  for (const [database, host] of Object.entries(notes)) localStorage.setItem(keyOf(database), `"${host}"`);
  openClient(false);
  expect(Object.keys(notes).filter((database) => localStorage.getItem(keyOf(database)))).toEqual(['a.firebaseio.com']);
});
