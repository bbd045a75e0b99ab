import { existsSync } from 'node:fs';
import { appendFile, readdir, readFile } from 'node:fs/promises';
import { basename, relative, resolve } from 'node:path';
import * as esbuild from 'esbuild';
import { COMPILE_AT_ONCE, digestOf, NEW_APP, SCRIPTS, STYLE_BROWSERS } from './common.js';
import { iconFonts } from './icon-fonts.js';
import { TOOL_ROOMS } from './layers.js';

const ENTRIES = 'src/files/deferred';
/** All guests use these soon, when the processor of a cheap phone has better things to do than to compile them. */
const USED_BY_ALL = ['client', 'deferred'];
const ON_DEMAND = 'src/files/on-demand';
const LIBRARY = /^src\/library\//;
const LOWER_ROOMS = new RegExp(`^src/deferred/(?!(tools|${TOOL_ROOMS.join('|')})\\b)`);
const fileOf = (/** @type {string} */ name) => `${NEW_APP}/${SCRIPTS}/${name}.js`;

export const deferredNames = () => namesIn(ENTRIES);

/**
 * Builds the scripts behind the first screen, one for each entry of `src/files/deferred/`. Each only enters a function
 * in `$DEFERRED`, so it may arrive before the library, and costs nothing until its first use.
 * @param {esbuild.BuildOptions} options
 */
export async function buildDeferred(options) {
  const names = await deferredNames();
  /** @type {Set<string>} */
  const shared = new Set();
  /** @type {Set<string>} */
  const forTools = new Set();
  /** @type {esbuild.Metafile[]} */
  const sheets = [];
  /** @type {(name: string, ...plugins: esbuild.Plugin[]) => Promise<esbuild.BuildResult<{ metafile: true }>>} */
  const build = (name, ...plugins) =>
    esbuild.build({
      ...options,
      entryPoints: [{ in: `${ENTRIES}/${name}.ts`, out: `${SCRIPTS}/${name}` }],
      globalName: 'content',
      banner: {
        js: `${USED_BY_ALL.includes(name) ? `${COMPILE_AT_ONCE}\n` : ''}(window.$DEFERRED=window.$DEFERRED||{}).${name}=()=>{`,
      },
      footer: { js: 'return content};' },
      metafile: true,
      plugins: [
        ownTextsIn(name.replace('texts_', '')),
        inlineStyles(options, sheets),
        linked(LIBRARY, shared),
        ...plugins,
      ],
    });
  // Only when it is built is it known what `deferred` has to offer.
  const tools = await build('tools', linked(LOWER_ROOMS, forTools));
  const others = names.filter((name) => name !== 'tools').map((name) => build(name, offering(forTools)));
  const builds = [tools, ...(await Promise.all(others))];
  const onDemand = await buildOnDemand(options, shared, sheets);
  const digests = await Promise.all(names.map(async (name) => [name, await digestOf(fileOf(name))]));
  return {
    names,
    namesOnDemand: onDemand.names,
    digests: Object.fromEntries(digests),
    metafiles: [...builds, ...onDemand.builds].map(({ metafile }) => metafile),
    /** What went into the style sheets that the scripts carry. */
    sheets,
    /** For the build of the library. */
    plugins: [ownTextsIn('en'), offering(shared), withoutDeferred],
  };
}

/**
 * Builds the scripts that few people ever need, one for each entry of `src/files/on-demand/`. Each puts what it exports
 * on the page under its own name, which is where `vrel.require` looks.
 * @param {esbuild.BuildOptions} options
 * @param {Set<string>} shared
 * @param {esbuild.Metafile[]} sheets
 */
async function buildOnDemand(options, shared, sheets) {
  const names = await namesIn(ON_DEMAND);
  const builds = names.map((name) =>
    esbuild.build({
      ...options,
      entryPoints: [{ in: `${ON_DEMAND}/${name}.ts`, out: `${SCRIPTS}/${name}` }],
      globalName: 'content',
      banner: { js: `window['${name}']=(()=>{` },
      footer: { js: 'return content})();' },
      metafile: true,
      plugins: [inlineStyles(options, sheets), linked(LIBRARY, shared)],
    }),
  );
  return { names, builds: await Promise.all(builds) };
}

/** @param {string} folder */
async function namesIn(folder) {
  return (await readdir(folder)).filter((file) => file.endsWith('.ts')).map((file) => basename(file, '.ts'));
}

/**
 * Installed apps load eight scripts by themselves, all or none. One of them carries the deferred ones.
 * @param {string[]} names
 */
export async function packForDevices(names) {
  for (const name of names) await appendFile(fileOf('translations'), await readFile(fileOf(name)));
}

/**
 * Our own words stand in one file, in all languages. A script gets those of one.
 * @param {string} language
 * @returns {esbuild.Plugin}
 */
function ownTextsIn(language) {
  return {
    name: 'own-texts',
    setup(build) {
      build.onResolve({ filter: /\/own\.json$/ }, () => ({ path: language, namespace: 'own-texts' }));
      build.onLoad({ filter: /./, namespace: 'own-texts' }, async () => {
        const all = JSON.parse(await readFile('src/library/texts/own.json', 'utf8'));
        const some = Object.entries(all).map(([key, words]) => [key, { [language]: words[language] }]);
        return { contents: JSON.stringify(Object.fromEntries(some)), loader: 'json' };
      });
    },
  };
}

/**
 * Serves `import text from './sheet.css?inline'`: the sheet with all that it imports, as text.
 * @param {esbuild.BuildOptions} options
 * @param {esbuild.Metafile[]} sheets takes what went into them
 * @returns {esbuild.Plugin}
 */
function inlineStyles({ minify }, sheets) {
  return {
    name: 'inline-styles',
    setup(build) {
      build.onLoad({ filter: /\.css$/ }, async ({ path }) => {
        const { outputFiles, metafile } = await esbuild.build({
          entryPoints: [path],
          bundle: true,
          write: false,
          metafile: true,
          loader: { '.svg': 'dataurl' },
          target: STYLE_BROWSERS,
          minify,
          plugins: [iconFonts('undrawn')],
        });
        sheets.push(metafile);
        return { contents: outputFiles[0].text, loader: 'text' };
      });
    },
  };
}

/**
 * A later script imports the modules of an earlier one as usual, and gets those that run already instead of copies.
 * @param {RegExp} earlier matches their paths
 * @param {Set<string>} shared collects them
 * @returns {esbuild.Plugin}
 */
function linked(earlier, shared) {
  return {
    name: 'linked',
    setup(build) {
      build.onResolve({ filter: /^\./ }, ({ path, resolveDir }) => {
        const wanted = relative('.', resolve(resolveDir, path)).replaceAll('\\', '/');
        const module = earlier.test(wanted) && [`${wanted}.ts`, `${wanted}/index.ts`].find(existsSync);
        if (!module) return undefined;
        shared.add(module);
        return { path: module, namespace: 'library' };
      });
      build.onLoad({ filter: /./, namespace: 'library' }, ({ path }) => ({
        contents: `module.exports = $SHARED[${JSON.stringify(path)}];`,
      }));
    },
  };
}

/**
 * The other half: the earlier script offers those modules.
 * @param {Set<string>} shared
 * @returns {esbuild.Plugin}
 */
function offering(shared) {
  return {
    name: 'offering',
    setup(build) {
      build.onLoad({ filter: /src.files.shared\.ts$/ }, () => {
        const paths = [...shared].sort();
        const imports = paths.map((path, place) => `import * as module${place} from './${path}';`);
        const members = paths.map((path, place) => `'${path}': module${place}`);
        return { contents: `${imports.join('')} export const shared = { ${members} };`, resolveDir: resolve('.') };
      });
    },
  };
}

/** @type {esbuild.Plugin} */
const withoutDeferred = {
  name: 'without-deferred',
  setup(build) {
    build.onResolve({ filter: /^\..*\/deferred(\/|$)/ }, () => ({
      errors: [{ text: "The first screen can't import what comes behind it: call it by its page name." }],
    }));
  },
};
