import { existsSync } from 'node:fs';
import type { PluginLists } from '../../src/types/white-label';
import { digestsOf } from './digests';

/** The app only looks for their names. */
const WITHOUT_FILE = ['imgZoom'];

const fileOf = (name: string, ending: string): string => `plugins/${name}/${name}.${ending}`;

export const isPlugin = (name: string): boolean =>
  WITHOUT_FILE.includes(name) || existsSync(`platform/${fileOf(name, 'js')}`);

/** Those of the named plug-ins that are there, always in the same order. */
export async function pluginLists(names: string[]): Promise<PluginLists> {
  const pathsOf = (ending: string) => names.map((name) => fileOf(name, ending));
  const integrity = await digestsOf('platform', [...pathsOf('js'), ...pathsOf('css')]);
  const isThere = (path: string) => path in integrity;
  return {
    js: pathsOf('js').filter(isThere),
    css: pathsOf('css').filter(isThere),
    installed: names.filter((name) => WITHOUT_FILE.includes(name) || isThere(fileOf(name, 'js'))),
    integrity,
  };
}
