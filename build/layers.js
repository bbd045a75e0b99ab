import { readFile } from 'node:fs/promises';
import { runInNewContext } from 'node:vm';
import * as esbuild from 'esbuild';
import { COMMON } from './common.js';

/** The folders of `src/library/`, from the bottom up. */
const FOLDERS = [
  'core',
  'texts',
  'ui',
  'device',
  'server',
  'identity',
  'content',
  'apps',
  'ordering',
  'customer',
  'station',
  'hooks',
  'lifecycle',
];

/** The rooms of `src/deferred/`, which lie above them. */
const ROOMS = ['texts', 'ui', 'services', 'codes', 'expressions', 'rows', 'pickers', 'forms', 'accounts', 'ordering'];

/** The upper rooms, which travel in a script of their own. */
export const TOOL_ROOMS = ['records', 'tables', 'station', 'modules', 'experimental'];

/** Between them stand the single files that put a script together, and those that fetch others. */
const LAYERS = [
  ...[...FOLDERS, 'namespace', 'deferred-members'].map((name) => `library/${name}`),
  ...['client', 'structure', 'on-demand', ...ROOMS, 'index', ...TOOL_ROOMS, 'tools'].map((name) => `deferred/${name}`),
];

/** Only these put members on `vrel`, and so may import what a folder keeps for plug-ins. */
const INDEXES = /^src\/(library|deferred)\/(\w+\/index|index|tools)\.ts$/;

/** Plug-ins may change the icons, and reach only the table of the library. */
const ICONS = 'src/pure/icons.ts';

/**
 * Fails when a module imports from a layer above its own, or calls by position as plug-ins do. It sees no imports of types.
 * @param {Pick<esbuild.Metafile, 'inputs'>[]} metafiles
 */
export function checkLayers(metafiles) {
  for (const [file, { imports }] of metafiles.flatMap(({ inputs }) => Object.entries(inputs))) {
    const layer = layerOf(file);
    if (!layer) continue;
    if (!LAYERS.includes(layer)) throw new Error(`src/${layer} has no place in build/layers.js`);
    const above = imports.find(({ path }) => goesUp(layer, layerOf(path)));
    if (above)
      throw new Error(`${file} imports ${above.path}, which lies above it: move the code, or call it through vrel.`);
    if (file.startsWith('src/deferred/') && imports.some(({ path }) => path === ICONS))
      throw new Error(
        `${file} imports ${ICONS}, and would get a table of its own: take src/library/ui/icons/icons.ts.`,
      );
    const contract = imports.find(({ path }) => path.endsWith('/for-plugins.ts'));
    if (contract && !INDEXES.test(file))
      throw new Error(`${file} imports ${contract.path}, which is for plug-ins: call what lies behind it.`);
  }
}

/**
 * What each layer reaches through `vrel` in those above it, a line for each. No import shows these calls.
 * @param {Pick<esbuild.Metafile, 'inputs'>[]} metafiles
 */
export async function upwardCalls(metafiles) {
  const files = [...new Set(metafiles.flatMap(({ inputs }) => Object.keys(inputs)))];
  const modules = files.filter((file) => /^src\/.*\.ts$/.test(file));
  const homes = new Map([...(await homesInLibrary(files)), ...(await homesInRooms())]);
  const lines = LAYERS.map(async (layer) => {
    const paths = await Promise.all(modules.filter((file) => layerOf(file) === layer).map(pathsIn));
    // What only plug-ins bring lies above everything.
    const upward = paths.flat().filter((path) => goesUp(layer, homes.get(memberOf(path, homes)) ?? 'deferred/tools'));
    const names = [...new Set(upward.map((path) => shortName(path, memberOf(path, homes))))].filter(Boolean).sort();
    return names.length ? `${layer.padEnd(21)}${names.join(', ')}` : '';
  });
  return (await Promise.all(lines)).filter(Boolean);
}

const layerOf = (/** @type {string} */ file) => file.match(/^(?:library:)?src\/((?:library|deferred)\/[\w-]+)/)?.[1];

const goesUp = (/** @type {string} */ from, to = '') => LAYERS.indexOf(to) > LAYERS.indexOf(from);

/**
 * A folder's `index.ts` says what it adds to `vrel`. It is run to find out, since it spreads other records.
 * @param {string[]} files
 */
async function homesInLibrary(files) {
  const names = FOLDERS.filter((name) => files.includes(`src/library/${name}/index.ts`));
  const contents = names.map((name) => `export * as ${name} from './src/library/${name}';`).join('');
  const stdin = { contents, resolveDir: '.' };
  const { outputFiles } = await esbuild.build({ ...COMMON, stdin, globalName: 'folders', write: false });
  // No page is needed: the top level of a script only defines things, and reads where the browser's history stands, and
  // which scripts there are.
  const folders = runInNewContext(`${outputFiles[0].text};folders`, { history: {}, __DEFERRED__: {} });
  return names.flatMap((name) =>
    Object.entries(folders[name]).flatMap(([group, members]) => {
      const prefix = group === 'root' || group === 'modules' ? '' : `${group}.`;
      return Object.keys(members).map((member) => home(prefix + member, `library/${name}`));
    }),
  );
}

/** A deferred member lives in the room from which the list of its script imports it. */
async function homesInRooms() {
  const lists = await Promise.all(['index', 'tools'].map((name) => readFile(`src/deferred/${name}.ts`, 'utf8')));
  const index = lists.join('');
  return [...index.matchAll(/'vrel\.([\w.]+)': (\w+)/g)].map(([, member, value]) => {
    const room = index.match(new RegExp(`import [^;]*\\b${value}\\b[^;]* from '\\./([\\w-]+)`))?.[1];
    return home(member, `deferred/${room ?? 'index'}`);
  });
}

const home = (/** @type {string} */ member, /** @type {string} */ layer) => /** @type {const} */ ([member, layer]);

/**
 * What a module reaches through `vrel`, like "plugins.popover.tip". Texts and comments that name it don't count.
 * @param {string} file
 */
async function pathsIn(file) {
  const { code } = await esbuild.transform(await readFile(file, 'utf8'), { loader: 'ts', define: { vrel: 'VREL' } });
  return [...code.matchAll(/(?:const \{([^}]*)\} = )?\bVREL\b((?:\??\.\w+)*)/g)].flatMap(([, taken, path]) =>
    (taken?.split(',') ?? ['']).map((name) => `${path}.${name.split(':')[0]}`.match(/\w+/g)?.join('.') ?? ''),
  );
}

/**
 * The innermost member on a path that has a home, since rooms add to the members of the library.
 * @param {string} path
 * @param {Map<string, string>} homes
 * @returns {string}
 */
function memberOf(path, homes) {
  return !path || homes.has(path) ? path : memberOf(path.replace(/\.?\w+$/, ''), homes);
}

const shortName = (/** @type {string} */ path, /** @type {string} */ member) =>
  member.includes('.') ? member : path.split('.').slice(0, 2).join('.');
