import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { becomeGuest, signIn } from './support/customers';
import { openPlainPage } from './support/plain-page';

const openPage = () => openPlainPage({ hasOwnClock: true });

const COMMON = ['cache-control', 'x-kesto-bp', 'x-kesto-ref', 'x-qk-fqdn-origin', 'x-qk-lang', 'x-qk-tz'];
const SHOWN = ['x-qk-active-hotel', 'x-qk-fqdn'];
const CUSTOMER = [...COMMON, ...SHOWN, 'x-qk-servertoken', 'x-qk-uid'];
const KEYS = [...COMMON, 'qk-auth', 'qk-auth2', 'qk-auth3', 'qk-mail', 'stationuniqueidentifier'];
const TOKENS = [...COMMON, 'stationuniqueidentifier', 'x-kesto-token1', 'x-kesto-token2'];

test('whoever is calling, the servers get exactly the headers by which they know it', async () => {
  const { page, asked } = await openPage();
  const store = (key: string) => (page: Page) => page.evaluate((key) => vrel.cookie.set(key, 'a'), key);
  const callers: [become: (page: Page) => Promise<void>, cloud: string[], main: string[], temp?: string][] = [
    [async () => {}, [...CUSTOMER, 'authorization'], CUSTOMER, '1'],
    [becomeGuest, [...CUSTOMER, 'authorization'], [...CUSTOMER, 'authorization'], '1'],
    [signIn, [...CUSTOMER, 'authorization'], [...CUSTOMER, 'authorization'], '0'],
    [store('qk_auth'), KEYS.filter((name) => name !== 'x-qk-fqdn-origin'), KEYS],
    [store('x-kesto-token1'), [...TOKENS, ...SHOWN], TOKENS],
  ];
  for (const [become] of callers) {
    await become(page);
    await page.evaluate(async () => {
      for (const isMain of [false, true])
        await new Promise<void>((done) => {
          const answered = () => done();
          vrel.query('Icons/Get', false, {}, answered, answered, isMain);
        });
    });
  }

  const known = /^(x-qk|x-kesto|qk-|authorization|cache-control|station)/;
  const sent = async (path: string) =>
    (await asked(path)).map(({ headers, fields }) => ({
      headers: Object.keys(headers)
        .filter((name) => known.test(name))
        .sort(),
      temp: fields.TEMP,
    }));
  expect(await sent('api/Icons/Get')).toEqual(callers.map(([, names, , temp]) => ({ headers: names.sort(), temp })));
  expect(await sent('api/v4/Icons/Get')).toEqual(callers.map(([, , names, temp]) => ({ headers: names.sort(), temp })));
});

test('a request that may be repeated is tried four times, 3 s apart; any other once', async () => {
  const { page, asked, fail } = await openPage();
  await fail({ path: 'api/Icons/Get', times: 9, status: 500 });
  const attempts = async () => (await asked('api/Icons/Get')).length;
  await page.evaluate(() => vrel.query('Icons/Get', false, {}, '', () => {}));
  await expect.poll(attempts).toBe(1);
  await page.clock.runFor(10_000);
  expect(await attempts()).toBe(1);

  await page.evaluate(() =>
    vrel.query('Icons/Get', false, {}, '', () => Object.assign(window, { isOver: true }), false, '', true),
  );
  for (const attempt of [2, 3, 4, 5]) {
    await expect.poll(attempts).toBe(attempt);
    await page.clock.runFor(2000);
    expect(await attempts()).toBe(attempt);
    await page.clock.runFor(1100);
  }
  await page.waitForFunction('window.isOver');
  expect((await asked('api/Icons/Get')).map(({ fields }) => fields.retryAmount)).toEqual([
    undefined,
    undefined,
    '2',
    '1',
    '0',
  ]);
});

test('nested data arrives as a form, and shared values travel there and back', async () => {
  const { page, asked, fail } = await openPage();
  const reply = '{"GC-DATA":{"step":2,"__proto__":{"bad":true}}}';
  await fail(`{"path":"api/Icons/Get","status":200,"body":${reply}}`);
  const result = await page.evaluate(
    () =>
      new Promise((done) => {
        kesto_register_global_variable('GC-DATA', { step: 1, kept: true });
        const data = { a: { b: 1 }, list: [1, 2], rows: [{ x: true }, { x: [3] }], none: [], nothing: null };
        vrel.query('Icons/Get', false, data, (reply) =>
          done([JSON.stringify(reply), kesto_get_global_variable('GC-DATA'), 'bad' in {}]),
        );
      }),
  );
  expect(result).toEqual([reply, { step: 2, kept: true }, false]);
  const [{ fields }] = await asked('api/Icons/Get');
  expect(fields).toEqual({
    a: { b: '1' },
    list: ['1', '2'],
    rows: [{ x: 'true' }, { x: ['3'] }],
    nothing: '',
    $store: '',
    'GC-DATA': '{"step":1,"kept":true}',
    TEMP: '1',
  });
});

test('two failures in a row are both shown, as text, and one report is sent', async () => {
  const { page, fail, reports } = await openPage();
  await fail({ path: 'api/Icons/Get', times: 2, status: 400, body: { error: 'Sold out <img src=x>' } });
  for (let failure = 1; failure <= 2; failure++) {
    await page.evaluate(() => vrel.query('Icons/Get'));
    const popup = page.locator('.popup-classic');
    await expect.poll(() => popup.locator('.content').allTextContents()).toEqual(['Sold out <img src=x>']);
    expect(await popup.locator('img').count()).toBe(0);
    await popup.getByRole('button').first().click();
  }
  await expect.poll(reports).toHaveLength(1);
});

test('a table that was loaded once shows again without the servers, until they are back', async () => {
  const { page, fail } = await openPage();
  await fail({ path: 'api/v4/Icons/Get', body: { result: ['kesto-icon-fork'] } });
  const table = () =>
    page.evaluate(
      () =>
        new Promise((done) => {
          const failed = () => done('failed');
          const method = kesto_get_offline_capability<'cache'>('cache');
          vrel.query('Icons/Get', false, { group: 'food' }, done, failed, true, '', '', '', method);
        }),
    );
  const mark = () => page.evaluate(() => document.body.dataset.offline);
  expect(await table()).toEqual({ result: ['kesto-icon-fork'] });
  expect(await mark()).toBeUndefined();
  // The caller doesn't wait for the copy to be written.
  const marks = () =>
    page.evaluate(() =>
      Object.keys(localStorage)
        .filter((key) => key.endsWith('-forage'))
        .map((key) => localStorage[key]),
    );
  await expect.poll(marks).toEqual(['1']);

  await fail({ down: true });
  expect(await table()).toEqual({ result: ['kesto-icon-fork'] });
  expect(await mark()).toBe('1');
  await page.clock.runFor(10_000);
  expect(await mark()).toBe('1');

  await fail({ down: false });
  await expect.poll(() => page.clock.runFor(500).then(mark)).toBe('0');
});

test('two taps within 8 s are counted with one request', async () => {
  const { page, asked } = await openPage();
  await page.evaluate(() => vrel.statistic.add('a:a:501'));
  await page.clock.runFor(3000);
  await page.evaluate(() => vrel.statistic.add('a:c:11'));
  await page.clock.runFor(5000);
  await expect.poll(() => asked('api/Statistics/Add')).toHaveLength(1);
  const [{ fields }] = await asked('api/Statistics/Add');
  expect(fields).toMatchObject({ T: 'click', collect: '["a:a:501","a:c:11"]' });
});
