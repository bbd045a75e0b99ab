import { createHash } from 'node:crypto';
import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { version } from '../package.json';
import { digestMark } from '../src/pure/digest-mark';
import { startJourney } from './support/open-app';

const digest = (text: string) => `sha256-${createHash('sha256').update(text).digest('base64')}`;

const FILES: Record<string, string> = {
  'plugins/a/a.js': 'window.ran = (window.ran || "") + "a";',
  'plugins/b/b.js': 'window.ran = (window.ran || "") + "b";',
  'plugins/a/a.css': 'body { --from-plugin: 1; }',
};

const pluginList = (integrity: Record<string, string>) => ({
  js: ['plugins/a/a.js', 'plugins/b/b.js'],
  css: ['plugins/a/a.css'],
  installed: ['a'],
  integrity,
});

const genuine = Object.fromEntries(Object.entries(FILES).map(([path, text]) => [path, digest(text)]));

/** Serves white-label replies and plug-in files, and keeps count of what the app asks for. */
async function play(page: Page, reply: (route: Route) => Promise<void>) {
  const asked: string[] = [];
  await page.addInitScript(() => {
    Object.assign(window, { started: [], deviceReadies: 0 });
    document.addEventListener('deviceready', () => (window as any).deviceReadies++);
    document.addEventListener('DOMContentLoaded', () => {
      vrel.app.loadCallBack = (given) => (window as any).started.push(given);
    });
  });
  await page.route(/\/(api\/whitelabel|plugins)\//, (route) => {
    const { pathname, search } = new URL(route.request().url());
    asked.push(pathname.slice(1) + search);
    const body = FILES[pathname.slice(1)];
    return body
      ? route.fulfill({ body, contentType: pathname.endsWith('.css') ? 'text/css' : 'text/javascript' })
      : reply(route);
  });
  return asked;
}

const started = (page: Page): Promise<any[]> => page.evaluate(() => (window as any).started);

test('a start asks once for the app and for each plug-in, and runs only what matches its digest', async () => {
  const { page, origin } = await startJourney();
  const plugins = pluginList({ ...genuine, 'plugins/b/b.js': digest('something else') });
  const data = { $links: { station: 'http://desk.localhost' } };
  const asked = await play(page, (route) => route.fulfill({ json: { app_version: '8.1.414', plugins, data } }));
  await page.goto(origin);
  await expect.poll(() => started(page)).toHaveLength(1);
  expect(await page.evaluate(() => [(window as any).ran, (window as any).deviceReadies])).toEqual(['a', 1]);
  expect(await page.evaluate(() => getComputedStyle(document.body).getPropertyValue('--from-plugin'))).toBe('1');
  expect(asked.filter((path) => path.startsWith('api/'))).toEqual(['api/whitelabel/get/demo']);
  expect(asked.filter((path) => path.includes('a.js'))).toEqual([
    `plugins/a/a.js?v-app${version}&${digestMark(genuine['plugins/a/a.js'])}`,
  ]);
  expect(asked.filter((path) => path.includes('b.js'))).toHaveLength(3);
  expect(await page.evaluate(() => options.uri.wp2)).toBe('http://desk.localhost/');
});

test.each([503, 204])(
  'after a %i the app tries four times and then starts with the plug-ins that it has stored',
  async (status) => {
    const { page, origin } = await startJourney();
    const asked = await play(page, (route) => route.fulfill({ status }));
    await page.addInitScript(
      (plugins) => localStorage.setItem('app', JSON.stringify({ plugins })),
      pluginList(genuine),
    );
    await page.clock.install();
    await page.goto(origin);
    // The first question is the early one of the page's head.
    for (let attempt = 2; attempt <= 5; attempt++) {
      await expect.poll(() => asked.filter((path) => path.startsWith('api/')).length).toBe(attempt);
      await page.clock.runFor(3000);
    }
    await expect.poll(() => page.clock.runFor(50).then(() => started(page))).toEqual([{}]);
    expect(await page.evaluate(() => [...(window as any).ran].sort().join(''))).toBe('ab');
  },
);

test('a guest who comes again waits only once for silent servers, and what they say at last is for the next visit', async () => {
  const { page, origin } = await startJourney();
  let loads = 0;
  page.on('domcontentloaded', () => loads++);
  const news = { ...pluginList(genuine), installed: ['a', 'b'] };
  const asked = await play(page, async (route) => {
    if (asked.filter((path) => path.startsWith('api/')).length > 2) await route.fulfill({ json: { plugins: news } });
  });
  await page.addInitScript((plugins) => (localStorage.app ||= JSON.stringify({ plugins })), pluginList(genuine));
  await page.clock.install();
  await page.goto(origin);
  // The page's head has asked first.
  await page.clock.runFor(2000);
  await expect.poll(() => asked.filter((path) => path.startsWith('api/')).length).toBe(2);
  await page.clock.runFor(10_000);
  await expect.poll(() => page.clock.runFor(50).then(() => started(page))).toEqual([{}]);
  const stored = () => page.evaluate(() => JSON.parse(localStorage.app).plugins);
  await expect.poll(() => page.clock.runFor(500).then(stored)).toEqual(news);
  expect(loads).toBe(1);
});

test('a first visit while the servers fail gets its plug-ins later, and starts anew when nobody loses anything', async () => {
  const { page, origin } = await startJourney();
  let loads = 0;
  let isDown = true;
  page.on('domcontentloaded', () => loads++);
  await play(page, (route) => route.fulfill(isDown ? { status: 503 } : { json: { plugins: pluginList(genuine) } }));
  await page.clock.install();
  await page.goto(origin);
  await expect.poll(() => page.clock.runFor(500).then(() => started(page))).toEqual([{}]);
  await page.evaluate(() => void $('<input>').appendTo(document.body).val('no nu'));
  isDown = false;
  await expect.poll(() => page.clock.runFor(5000).then(() => page.evaluate('ran'))).toBe('ab');
  await page.clock.runFor(10_000);
  expect([loads, await started(page)]).toEqual([1, [{}]]);
  await page.evaluate(() => void $('input').remove());
  await expect.poll(() => page.clock.runFor(500).then(() => loads)).toBe(2);
  await expect.poll(() => page.clock.runFor(500).then(() => started(page))).toHaveLength(1);
  await page.clock.runFor(70_000);
  expect([loads, await page.evaluate('ran')]).toEqual([2, 'ab']);
});

test('a list of style sheets that is null keeps nobody from waiting for the scripts', async () => {
  const { page, origin } = await startJourney();
  await play(page, (route) => route.fulfill({ json: { plugins: { ...pluginList(genuine), css: null } } }));
  await page.route(/b\.js/, (route) => void setTimeout(() => route.fallback(), 500));
  await page.goto(origin);
  await page.waitForFunction('started.length');
  expect(await page.evaluate('ran')).toBe('ab');
});

test('a plug-in that is gone keeps nobody from waiting for a slow one', async () => {
  const { page, origin } = await startJourney();
  await play(page, (route) => route.fulfill({ json: { plugins: pluginList(genuine) } }));
  await page.route(/a\.js/, (route) => route.fulfill({ status: 404 }));
  await page.route(/b\.js/, (route) => void setTimeout(() => route.fallback(), 3000));
  await page.goto(origin);
  await page.waitForFunction('started.length');
  expect(await page.evaluate('ran')).toBe('b');
});

test('a plug-in that comes late runs at once, and the page starts anew, though not for ever, when nobody loses anything', async () => {
  const { page, origin } = await startJourney();
  let loads = 0;
  let failures = 0;
  page.on('domcontentloaded', () => loads++);
  await play(page, (route) => route.fulfill({ json: { plugins: pluginList(genuine) } }));
  // The start gives it up after three attempts.
  await page.route(/b\.js/, (route) => (failures++ < 4 ? route.fulfill({ status: 503 }) : route.fallback()));
  await page.clock.install();
  const comesLate = async () => {
    await expect.poll(() => page.clock.runFor(500).then(() => started(page))).toHaveLength(1);
    expect(await page.evaluate('ran')).toBe('a');
    await page.evaluate(() => void $('<input>').appendTo(document.body).val('no nu'));
    await expect.poll(() => page.clock.runFor(500).then(() => page.evaluate('ran'))).toBe('ab');
    await page.clock.runFor(10_000);
  };
  await page.goto(origin);
  await comesLate();
  await page.evaluate(() => void $('<select><option>1<option>2</select>').appendTo(document.body));
  await page.selectOption('select', '2');
  await page.evaluate(() => void $('input').remove());
  await page.evaluate(
    () => void $('<p data-element="query_search"><input></p>').appendTo(document.body).children().val('soup'),
  );
  await page.clock.runFor(10_000);
  expect(loads).toBe(1);
  failures = 0;
  await page.evaluate(() => void $('select').remove());
  await expect.poll(() => page.clock.runFor(500).then(() => loads)).toBe(2);
  await comesLate();
  await page.evaluate(() => void $('input').remove());
  await page.clock.runFor(10_000);
  expect(loads).toBe(2);
});

test('a style sheet that is another one at its second download is not used', async () => {
  const { page, origin } = await startJourney();
  await play(page, (route) => route.fulfill({ json: { plugins: pluginList(genuine) } }));
  await page.route(/a\.css/, (route) =>
    route.request().resourceType() === 'stylesheet'
      ? route.fulfill({ body: 'body { --from-plugin: forged; }', contentType: 'text/css' })
      : route.fallback(),
  );
  const refused = page.waitForEvent('console', (message) => message.text().includes('integrity'));
  await page.goto(origin);
  await refused;
  expect(await page.evaluate(() => getComputedStyle(document.body).getPropertyValue('--from-plugin'))).toBe('');
});

test('a changed list of plug-ins reloads the page once, even when the servers keep changing it', async () => {
  const { page, origin } = await startJourney();
  let version = 0;
  let loads = 0;
  page.on('domcontentloaded', () => loads++);
  await play(page, (route) => {
    const plugins = { js: [], installed: [`changed-${version++}`] };
    return route.fulfill({ json: { plugins } });
  });
  await page.goto(origin);
  await expect.poll(() => started(page)).toHaveLength(1);
  await page.reload();
  await expect.poll(() => loads).toBe(3);
  await expect.poll(() => started(page)).toHaveLength(1);
  expect([loads, version]).toEqual([3, 3]);
});

test('what a logout has left behind is gone after the next start', async () => {
  const { page, origin } = await startJourney();
  await page.goto(origin);
  await page.evaluate(() => new Promise((written) => vrel.forage.set('5.reply', 'of somebody else', written)));
  await page.evaluate(() => vrel.cookie.clear());
  await page.reload();
  await expect.poll(() => page.evaluate(() => new Promise((read) => vrel.forage.get('5.reply', read)))).toBe(null);
});
