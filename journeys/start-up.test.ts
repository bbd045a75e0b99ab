import { expect, test } from 'vitest';
import { startJourney } from './support/open-app';

test('the app starts', async () => {
  const { page, origin } = await startJourney();
  const asked: string[] = [];
  const lines: string[] = [];
  page.on('request', (request) => asked.push(new URL(request.url()).pathname));
  page.on('console', (message) => lines.push(message.text()));
  page.on('pageerror', (error) => lines.push(String(error)));
  await page.goto(origin);
  await expect.poll(() => lines.join('\n')).toContain('The app starts.');
  expect(asked.filter((path) => path.startsWith('/api/'))).toEqual(['/api/whitelabel/get/demo']);
});
