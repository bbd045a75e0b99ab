import { expect, test, vi } from 'vitest';
import { fakeShell } from '../../../journeys/support/unit/fake-shell';

const { actions, persistent, temp } = vrel.filetransfer;

test.each([
  ['abc', '96354.abc'],
  ['menu.pdf', '-604903453.pdf'],
  ['menu.pdf?v=2', '1061397583.pdf'],
  ['', '0.'],
])('the file of "%s" is called %s', (name, expected) => {
  expect(actions.prepare_filename(name)).toBe(expected);
});

test('a download is found again, until it is removed', () => {
  const { files, network, downloads } = fakeShell();
  network['https://a.example/my%20menu.pdf'] = 'soup';
  const [saved, progress, found, missing, removed] = [vi.fn(), vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  actions.download('https://a.example/my menu.pdf', 'menu.pdf', 'persistent', saved, '', progress);
  expect(files).toEqual({ '-604903453.pdf': 'soup' });
  expect(saved.mock.calls[0].slice(0, 2)).toEqual(Array(2).fill('file:///-604903453.pdf'));
  expect(progress).toHaveBeenCalledWith(66);
  actions.fileExists('menu.pdf', 'persistent', found, missing);
  actions.remove('menu.pdf', 'persistent', removed);
  actions.remove('menu.pdf', 'persistent', removed);
  actions.fileExists('menu.pdf', 'persistent', found, missing);
  expect([found, missing, removed].map((callback) => callback.mock.calls.length)).toEqual([1, 1, 2]);

  actions.download('https://firebase.example/a b', 'font.woff', 'persistent', saved, null, null, true);
  expect(downloads[1]).toBe('https://firebase.example/a b'); // encoded by who made it
});

test('whoever waits for a file learns that it does not come, and no empty one stays', () => {
  const { files } = fakeShell();
  const failed = vi.fn();
  const download = () => actions.download('https://a.example/menu.pdf', 'menu.pdf', 'persistent', vi.fn(), failed);
  download();
  Reflect.deleteProperty(globalThis, 'FileTransfer');
  download();
  expect(files).toEqual({});
  window.requestFileSystem = (_kind, _quota, _opened, refused) => refused('no room');
  download();
  Reflect.deleteProperty(globalThis, 'requestFileSystem');
  download();
  expect(failed).toHaveBeenCalledTimes(4);
  actions.fileExists('menu.pdf', 'persistent', vi.fn(), failed);
  actions.remove('menu.pdf', 'persistent', failed);
  expect(failed).toHaveBeenCalledTimes(6);
});

test('registered downloads go after three weeks', () => {
  const { files } = fakeShell();
  const days = (count: number) => Math.floor(Date.now() / 1000) - count * 86400;
  files['96354.abc'] = 'old';
  temp.downloaded('new', 'menu.pdf', 'https://a.example/menu.pdf');
  const old = { fp: 'abc', lp: '', pt: 'persistent', ts: days(22) };
  vrel.cookie.set('localUser.temp_downloads', JSON.stringify({ ...temp.get(), old }));
  temp.clean();
  expect([Object.keys(temp.get()), files]).toEqual([['new'], {}]);
});

test('a browser has no such store', () => {
  const opened = vi.fn();
  persistent.call(opened);
  expect(opened.mock.calls).toEqual([[]]);
});

test('the token of a link stays out of the console', () => {
  const { network } = fakeShell();
  const log = vi.spyOn(console, 'log');
  const [there, gone] = ['https://a.example/a.pdf?token=secret', 'https://a.example/b.pdf?token=secret'];
  network[there] = 'soup';
  for (const link of [there, gone]) actions.download(link, link, 'persistent', vi.fn());
  actions.remove(there, 'persistent');
  expect(JSON.stringify(log.mock.calls)).not.toContain('secret');
});
