import { createHash } from 'node:crypto';
import { readFile, stat } from 'node:fs/promises';
import type { PluginLists } from '../../src/types/white-label';

/** The app only looks for their names. */
const WITHOUT_FILE = ['imgZoom'];

/** Those of the named plug-ins that are there, always in the same order. */
export async function pluginLists(names: string[]): Promise<Required<PluginLists>> {
  const lists = { js: [] as string[], css: [] as string[], installed: [] as string[], integrity: {} };
  const integrity: Record<string, string> = lists.integrity;
  for (const name of names) {
    for (const kind of ['js', 'css'] as const) {
      const path = `plugins/${name}/${name}.${kind}`;
      const digest = await digestOf(`platform/${path}`);
      if (!digest) continue;
      lists[kind].push(path);
      integrity[path] = digest;
    }
    if (WITHOUT_FILE.includes(name) || lists.js.at(-1)?.endsWith(`/${name}.js`)) lists.installed.push(name);
  }
  return lists;
}

const digests = new Map<string, { changed: number; digest: string }>();

/** The digest by which clients know a script or style sheet; nothing when there is no such file. */
export async function digestOf(file: string): Promise<string | undefined> {
  try {
    const { mtimeMs } = await stat(file);
    const known = digests.get(file);
    if (known?.changed === mtimeMs) return known.digest;
    const digest = `sha256-${createHash('sha256')
      .update(await readFile(file))
      .digest('base64')}`;
    digests.set(file, { changed: mtimeMs, digest });
    return digest;
  } catch {
    return undefined;
  }
}
