import { beforeEach, expect, test, vi } from 'vitest';

const SCRIPT = '/platform/a.js?8.1.413';
const STYLE = '/platform/a.css?8.1.413';
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
const done = vi.fn();
vi.spyOn(loader, 'start');
vi.spyOn(loader, 'stop');
const find = (address: string) => document.querySelector(`[src="${address}"], [href="${address}"]`);
const arrive = async (address: string, event = 'load') => {
  await expect.poll(() => find(address)).toBeTruthy();
  find(address)?.dispatchEvent(new Event(event));
};

beforeEach(() => {
  vi.clearAllMocks();
  document.head.replaceChildren();
  document.body.replaceChildren();
  globalThis.DEV = false;
  expectedDigest = vi.fn(async () => 'sha256-abc');
});

test('an exported function runs in place of an import', () => {
  const sales = vi.fn();
  vrel.export('sales', vi.fn());
  vrel.export('sales', sales);
  vrel.import('sales', ['a.js'], done);
  expect(sales).toHaveBeenCalledWith(done);
  expect(find(SCRIPT)).toBe(null);
});

test('calls back when every file is there, and loads none twice', async () => {
  vrel.import(null, ['a.js', 'a.css', 'a.png'], done);
  vrel.import({ loader: false }, ['a.js'], done);
  await arrive(STYLE);
  expect(done).not.toHaveBeenCalled();
  await arrive(SCRIPT);
  await expect.poll(() => done.mock.calls.length).toBe(2);
  expect(warn.mock.calls).toEqual([['Missing File-Type png in import!'], ['pending importing...']]);
  expect((find(SCRIPT) as HTMLScriptElement).integrity).toBe('sha256-abc');
  vrel.import({}, ['a.js', 'a.css'], done);
  expect(done).toHaveBeenCalledTimes(3);
  expect(document.querySelectorAll('script, link')).toHaveLength(2);
  expect(loader.start).toHaveBeenCalledTimes(1);
  expect(loader.stop).toHaveBeenCalledTimes(1);
});

test('a file that fails is tried again the next time', async () => {
  vrel.import({ folder: '/kestoin/', version: '1' }, ['/a.js'], done);
  await arrive('/kestoin//a.js?1', 'error');
  await expect.poll(() => done.mock.calls.length).toBe(1);
  expect(find('/kestoin//a.js?1')).toBe(null);
  expect(warn).toHaveBeenCalledTimes(1);
  vrel.import({ folder: '/kestoin/', version: '1' }, ['/a.js'], done);
  await arrive('/kestoin//a.js?1');
  await expect.poll(() => done.mock.calls.length).toBe(2);
});

test('a developer gets files anew, unless they are wanted once', async () => {
  globalThis.DEV = true;
  vrel.import({}, ['a.js'], done);
  await arrive(SCRIPT);
  const first = find(SCRIPT);
  await expect.poll(() => done.mock.calls.length).toBe(1);
  vrel.import({ once: true }, ['a.js'], done);
  expect(done).toHaveBeenCalledTimes(2);
  vrel.import({}, ['a.js'], done);
  await expect.poll(() => find(SCRIPT)).not.toBe(first);
  await arrive(SCRIPT);
  await expect.poll(() => done.mock.calls.length).toBe(3);
  expect(document.querySelectorAll('script')).toHaveLength(1);
});
