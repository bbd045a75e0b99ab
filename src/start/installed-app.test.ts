import { createHash } from 'node:crypto';
import { beforeEach, expect, test } from 'vitest';
import { fakeServers } from '../../journeys/support/unit/fake-servers';
import { fakeShell } from '../../journeys/support/unit/fake-shell';
import { useServers } from '../pure/server-bases';
import { applyReply } from './white-label';

let shell: ReturnType<typeof fakeShell>;
/** Each test has versions of its own: the page remembers their digests. */
let builds = 100;

const base = 'https://cdn.eu1.vrelhaven.example/app/';
const digest = (text: string) => `sha256-${createHash('sha256').update(text).digest('base64')}`;

/** Publishes a library of one version, which may be built more than once. */
function publish(version: string, build = 1) {
  const names = ['vars', 'options', 'translations', 'modals', 'relhaven', 'basic', 'login', 'content'];
  const library: Record<string, string> = { 'style/custom2/custom.min.css': `/* ${version} */` };
  for (const name of names) library[`script/custom2/${name}.js`] = `/* ${name} ${version}, ${build} */`;
  const digests = Object.entries(library).map(([path, text]) => [`app/${path}`, digest(text)]);
  library['integrity.json'] = JSON.stringify({ version, files: Object.fromEntries(digests) });
  shell.network = Object.fromEntries(Object.entries(library).map(([path, text]) => [base + path, text]));
}

const load = (offline = false) =>
  new Promise<boolean>((done) => app.action.requireExternalScripts(done, undefined, offline));

beforeEach(() => {
  localStorage.clear();
  useServers('www.vrelhaven.example');
  shell = fakeShell();
  const { files } = shell;
  fakeServers(({ url }) => {
    const content = url.startsWith('file:') ? files[url.slice('file:///'.length)] : shell.network[url];
    return content === undefined ? undefined : [200, content];
  });
});

test('the library is downloaded once for each version, and the old version goes when the new one is complete', async () => {
  publish('8.1.413');
  options.version = '8.1.413';
  await load();
  expect(shell.downloads).toHaveLength(10);
  expect(vrel.cookie.get('localUser.code_version')).toBe('8.1.413');
  const stored = Object.keys(shell.files);

  shell.network = {};
  await load();
  expect(shell.downloads).toHaveLength(10);

  publish('8.1.414');
  options.version = '8.1.414';
  await load();
  expect(shell.downloads).toHaveLength(20);
  await expect.poll(() => Object.keys(shell.files).filter((name) => stored.includes(name))).toEqual([]);
});

/** The device has a whole library, and the servers have a newer one. */
async function offerUpdate() {
  const [old, next] = [1, 2].map(() => `8.2.${++builds}`);
  publish(old);
  options.version = old;
  await load();
  const stored = { ...shell.files };
  publish(next);
  return { old, next, stored };
}

test.each<[trouble: string, runs: boolean, cause: () => void]>([
  ['is cut off', false, () => delete shell.network[`${base}script/custom2/relhaven.js`]],
  ['finds the disk full', true, () => Object.assign(shell, { isFull: true })],
  ['brings the login page of a hotel', false, () => (shell.network[`${base}script/custom2/login.js`] = '<html>')],
])(
  'an update that %s leaves the last version in place, and the next offline start uses it',
  async (...[, runs, cause]) => {
    const { old, next, stored } = await offerUpdate();
    cause();
    options.version = next;
    expect(await load()).toBe(runs);
    expect(vrel.cookie.get('localUser.code_version')).toBe(old);
    expect(shell.files).toMatchObject(stored);

    shell.network = {};
    expect(await load(true)).toBe(true);
    expect(options.version).toBe(old);
    const sheets = [...document.querySelectorAll('link')].map((link) => stored[link.href.slice('file:///'.length)]);
    expect(sheets).toEqual([`/* ${old} */`]);
  },
);

test('an update that the servers take back before its first start leaves the device', async () => {
  const { next, stored } = await offerUpdate();
  expect(await app.action.keepUpdate(next)).toBe(true);
  expect(Object.keys(shell.files)).toHaveLength(20);
  await load();
  await expect.poll(() => shell.files).toEqual(stored);
  expect(vrel.cookie.get('localUser.code_update')).toBe('');
});

/** The servers have led the device to another domain. */
function move(version: string) {
  applyReply({ data: { qk_register_domain: 'www.moved.example' } }, 'demo');
  publish(version);
  const moved = Object.entries(shell.network).map(([url, text]) => [url.replace('vrelhaven', 'moved'), text]);
  shell.network = Object.fromEntries(moved);
  options.version = version;
}

test('the servers that this start was led to stay when the library brings its own addresses', async () => {
  move('8.1.418');
  const loading = load();
  useServers('www.vrelhaven.example');
  expect([await loading, options.uri.wp]).toEqual([true, 'http://www.moved.example/']);
});

test('without an answer a device runs what it has from another domain, and fetches nothing from there', async () => {
  move('8.1.419');
  await load();
  const startAnew = async () => {
    useServers('www.vrelhaven.example');
    return [await load(true), options.uri.wp];
  };
  expect(await startAnew()).toEqual([true, 'http://www.vrelhaven.example/']);
  const [name] = Object.entries(shell.files).find(([, text]) => text.includes('relhaven')) ?? [''];
  delete shell.files[name];
  expect(await startAnew()).toEqual([false, 'http://www.vrelhaven.example/']);
});

test('an update from another domain runs at the next start without an answer, and the old version goes', async () => {
  move('8.1.420');
  await load();
  move('8.1.421');
  expect(await app.action.keepUpdate('8.1.421')).toBe(true);
  shell.network = {};
  useServers('www.vrelhaven.example');
  expect([await load(), options.uri.wp]).toEqual([true, 'http://www.vrelhaven.example/']);
  expect(vrel.cookie.get('localUser.code_version')).toBe('8.1.421');
  await expect.poll(() => Object.keys(shell.files)).toHaveLength(10);
});

test("without an answer, a station finds the digests of the servers' scripts that came from another domain", async () => {
  move('8.1.422');
  const list = vrel.filetransfer.actions.prepare_filename(`${options.uri.eu1()}integrity.json?v-app8.1.422`);
  shell.files[list] = '{"files":{"kestoin/a.js":"known"}}';
  shell.network = {};
  useServers('www.vrelhaven.example');
  expect(await expectedDigest('http://demo.example/kestoin/a.js', '8.1.422')).toBe('known');
});

test('a library that is built anew while it arrives is there at the next attempt', async () => {
  options.version = '8.1.416';
  publish('8.1.416');
  const oldDigests = shell.network[`${base}integrity.json`];
  publish('8.1.416', 2);
  const newDigests = shell.network[`${base}integrity.json`];
  shell.network[`${base}integrity.json`] = oldDigests;
  expect(await load()).toBe(false);
  shell.network[`${base}integrity.json`] = newDigests;
  expect(await load(true)).toBe(true);
});

test('the scripts of the servers may change while the library stays', async () => {
  publish('8.1.417');
  options.version = '8.1.417';
  await load();
  for (const digest of ['changed', 'changed again']) {
    shell.network[`${base}integrity.json`] = JSON.stringify({ files: { 'kestoin/a.js': digest } });
    expect(await expectedDigest('http://demo.example/kestoin/a.js', '8.1.417')).toBe(digest);
  }
});

test('without a line, a plug-in serves that an earlier build has kept by its version', async () => {
  const plugin = 'plugins/basket.js';
  const file = options.uri.wp + plugin;
  options.version = '8.1.412';
  app.plugins = { js: [plugin], integrity: { [plugin]: digest('// basket') } };
  shell.files[vrel.filetransfer.actions.prepare_filename(`${file}?v-app8.1.412`)] = '// basket';
  const missing = await new Promise((ended) => app.action.loadEach([{ type: 'js', file }], ended));
  expect(missing).toEqual([]);
});

test('plug-ins run in the order of their list, also when one comes late; a missing one holds up no other', async () => {
  const scripts = ['gone', 'late', 'soon'].map((name) => [`plugins/${name}.js`, `document.title += ' ${name}'`]);
  app.plugins = { integrity: Object.fromEntries(scripts.map(([path, text]) => [path, digest(text)])) };
  const files = scripts.map(([path]) => ({ type: 'js' as const, file: options.uri.wp + path }));
  shell.network = Object.fromEntries(scripts.slice(2).map(([path, text]) => [options.uri.wp + path, text]));
  setTimeout(() => Object.assign(shell.network, { [files[1].file]: scripts[1][1] }), 100);
  document.title = '';
  const missing = await new Promise((ended) => app.action.loadEach(files, ended));
  expect([document.title, missing]).toEqual(['late soon', [files[0]]]);
});

test('a damaged copy never runs: it is replaced at once', async () => {
  publish('8.1.415');
  options.version = '8.1.415';
  const [digests, script] = ['integrity.json', 'script/custom2/login.js'].map((path) =>
    vrel.filetransfer.actions.prepare_filename(`${base}${path}?v-app8.1.415`),
  );
  shell.files[digests] = ''; // the app was closed in the middle of the download
  await load();
  const genuine = { ...shell.files };
  expect(genuine[digests]).toBe(shell.network[`${base}integrity.json`]);
  shell.files[script] = 'document.title = "damaged";';
  await load();
  expect(shell.files).toEqual(genuine);
  expect(document.title).not.toBe('damaged');
});
