/*
 * Checks that a page opened in development reloads by itself once the platform is back on the same
 * port, which gives two load events in all.
 */
import { expect, onTestFinished, test } from 'vitest';
import { startPlatform } from '../platform/platform';
import { startJourney } from './support/open-app';

test('while somebody develops, open pages reload when the platform starts again', async () => {
  const { page } = await startJourney();
  let loads = 0;
  page.on('load', () => loads++);
  const first = await startPlatform({ isDevelopment: true });
  await page.goto(`http://demo.localhost:${first.port}/`);
  await first.stop();
  // The old port is taken again because the open page knows no other address.
  const second = await startPlatform({ port: first.port, isDevelopment: true });
  onTestFinished(second.stop);
  await expect.poll(() => loads).toBe(2);
});
