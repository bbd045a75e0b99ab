import { createHash } from 'node:crypto';
import { beforeEach, expect, test } from 'vitest';
import { fakeServers } from '../../journeys/support/unit/fake-servers';
import { fakeShell } from '../../journeys/support/unit/fake-shell';
import { useServers } from '../pure/server-bases';
import type { PluginLists } from '../types/white-label';
import { awaitPlugins } from './device-plugins';
import { applyReply } from './white-label';

const NAMES = ['basket', 'bars'];
let shell: ReturnType<typeof fakeShell>;

const digest = (text: string) => `sha256-${createHash('sha256').update(text).digest('base64')}`;
const pathOf = (name: string) => `plugins/${name}.js`;

/** The servers have another release of all plug-ins, save for what is missing. */
function publish(release: number, missing?: string): PluginLists {
  const scripts = NAMES.map((name) => [name, `${name}:${release}`]);
  const there = scripts.filter(([name]) => name !== missing);
  shell.network = Object.fromEntries(there.map(([name, text]) => [options.uri.wp + pathOf(name), text]));
  const integrity = Object.fromEntries(scripts.map(([name, text]) => [pathOf(name), digest(text)]));
  return { js: NAMES.map(pathOf), integrity };
}

/** What an app starts with that gets this reply. */
async function start(plugins: PluginLists): Promise<string> {
  // With new plug-ins the page starts once more.
  for (const reply of [{ plugins }, { plugins }]) {
    await awaitPlugins(reply);
    applyReply(reply, 'demo');
  }
  const files = NAMES.map((name) => ({ type: 'js' as const, file: options.uri.wp + pathOf(name) }));
  await new Promise<void>((ended) => app.action.loadEach(files, () => ended()));
  const wanted = Object.values(app.plugins.integrity ?? {});
  return copies()
    .filter((text) => wanted.includes(digest(text)))
    .join();
}

const copies = () => Object.values(shell.files).sort();

beforeEach(() => {
  localStorage.clear();
  useServers('www.vrelhaven.example');
  shell = fakeShell();
  fakeServers(({ url }) => {
    const content = url.startsWith('file:') ? shell.files[url.slice('file:///'.length)] : shell.network[url];
    return content === undefined ? undefined : [200, content];
  });
});

test('new plug-ins come into use when a device has them all, and only then the old ones go', async () => {
  expect(await start(publish(1, 'bars'))).toBe('basket:1');
  expect(await start(publish(2))).toBe('bars:2,basket:2');
  expect(await start(publish(3, 'basket'))).toBe('bars:2,basket:2');
  expect(await start(publish(3))).toBe('bars:3,basket:3');
  expect(copies()).toEqual(['bars:3', 'basket:3']);
});

test('new plug-ins are fetched from the servers that their reply names', async () => {
  await start(publish(1));
  useServers('www.moved.example');
  const plugins = publish(2);
  useServers('www.vrelhaven.example');
  const reply = { plugins, data: { qk_register_domain: 'www.moved.example' } };
  await awaitPlugins(reply);
  expect(reply.plugins).toBe(plugins);
});

test('half an update takes nothing away from a device that has lost a copy', async () => {
  await start(publish(1));
  const [lost] = Object.keys(shell.files).filter((name) => shell.files[name] === 'basket:1');
  shell.files[lost] = 'bask';
  expect(await start(publish(2, 'bars'))).toBe('bars:1');
});

test('a plug-in that the servers name but lack does not keep the others from a device for good', async () => {
  await start(publish(1));
  const incomplete = publish(2, 'basket');
  expect(await start(incomplete)).toBe('bars:1,basket:1');
  expect(await start(incomplete)).toBe('bars:2');
});
