import { expect, test } from 'vitest';
import { openPlainPage } from './support/plain-page';

declare let seen: string[];

test('a locked wrapper writes nothing, and a path has one listener', async () => {
  const { page, platform } = await openPlainPage();
  const refusal = await page.evaluate(() => {
    seen = [];
    const database = new vrel.firebase.database();
    const listen = (name: string) =>
      database.expose().get('testdata/a/b/c', 'on', 'value', (_key, value) => seen.push(`${name} ${value}`));
    listen('first');
    listen('second');
    try {
      database.update('testdata/a/b', { c: 'by accident' });
    } catch (error) {
      return String(error);
    }
  });
  expect(refusal).toBe('Error: FireBase is protected!');
  await expect.poll(() => page.evaluate(() => seen)).toEqual(['second null']);
  platform.database.write('testdata/a/b/c', 'soup');
  await expect.poll(() => page.evaluate(() => seen)).toEqual(['second null', 'second soup']);
});
