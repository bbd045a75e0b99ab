import { cp, mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import * as esbuild from 'esbuild';
import { checkHomes, checkSize } from './checks.js';
import { COMMON, COMPILE_AT_ONCE, digestOf, NEW_APP, SCRIPTS, STYLE_BROWSERS, version } from './common.js';
import { buildDeferred, packForDevices } from './deferred.js';
import { iconFonts } from './icon-fonts.js';
import { copyIcons, icons } from './icons.js';
import { checkLayers } from './layers.js';
import { writeLicences } from './licences.js';
import { deferredMembers } from './members.js';
import { copyPage, writeWebPage } from './pages.js';
import { replaceFolder } from './replace-folder.js';

/** The scripts of the library, which the page loads one by one. Their names are part of every installed app. */
const LIBRARY = ['basic', 'vars', 'options', 'translations', 'modals', 'relhaven', 'login', 'content'];
const JQUERY = 'node_modules/jquery/dist/jquery.min.js';
const STYLE = 'style/custom2/custom.min.css';

/** Writes all delivered files to `dist/` and returns how many scripts they are, and what went into them. */
export async function buildApp({ debug = false } = {}) {
  /** @type {esbuild.BuildOptions} */
  const options = { ...COMMON, format: 'iife', minify: !debug, sourcemap: debug && 'inline', outdir: NEW_APP };
  await rm(NEW_APP, { recursive: true, force: true });
  // These come first: the library names their digests, and offers them the modules that they import.
  const deferred = await buildDeferred(options);
  options.define = {
    ...options.define,
    __DEFERRED__: JSON.stringify(deferred.digests),
    __MEMBERS__: JSON.stringify(await deferredMembers()),
  };
  const [library, boot, styles] = await Promise.all([
    esbuild.build({
      ...options,
      entryPoints: [...LIBRARY.map((name) => entry(SCRIPTS, name)), entry('script/pages', 'index')],
      metafile: true,
      plugins: deferred.plugins,
      banner: { js: COMPILE_AT_ONCE },
    }),
    // The boot script carries copies of library modules, which the library replaces when it arrives.
    esbuild.build({ ...options, entryPoints: [entry('script/custom', 'app')], metafile: true }),
    buildStyles(options),
    copyFiles(),
  ]);
  const metafiles = [library.metafile, ...deferred.metafiles];
  checkHomes(metafiles);
  checkLayers(metafiles);
  await packForDevices(deferred.names);

  const scripts = [...LIBRARY, ...deferred.names, ...deferred.namesOnDemand].map((name) => `${SCRIPTS}/${name}.js`);
  await Promise.all([
    writeDigests([STYLE, ...scripts]),
    writeLicences([...metafiles, boot.metafile, styles.metafile, ...deferred.sheets], [JQUERY]),
  ]);
  if (!debug) {
    const ofWebApp = scripts.filter((script) => !script.includes('translations'));
    await Promise.all([STYLE, 'script/jquery.js', 'script/pages/index.js', ...ofWebApp].map(compress));
    await checkSize();
  }
  await writeWebPage(options);
  await replaceFolder(NEW_APP, 'dist/app');
  return { scripts: scripts.length + 2, metafiles };
}

/** Bundles the local platform, so that plain Node can run it. */
export const buildPlatform = () => buildForNode('platform/main.ts', 'dist/platform.js');

/**
 * @param {string} entryPoint
 * @param {string} outfile
 */
export async function buildForNode(entryPoint, outfile) {
  await esbuild.build({
    ...COMMON,
    entryPoints: [entryPoint],
    outfile,
    platform: 'node',
    target: 'node20',
    format: 'esm',
    packages: 'external',
  });
}

/** Builds the page that shows the UI kit, for developers and journeys. */
export async function buildKit() {
  await Promise.all([
    esbuild.build({
      ...COMMON,
      entryPoints: ['journeys/kit/kit.ts', 'journeys/kit/kit.css'],
      outdir: 'dist/kit',
      format: 'iife',
    }),
    mkdir('dist/kit', { recursive: true }).then(() => copyPage('journeys/kit/kit.html', 'dist/kit/kit.html')),
  ]);
}

/**
 * @param {string} folder where the page looks for the script
 * @param {string} name
 */
function entry(folder, name) {
  return { in: `src/files/${name}.ts`, out: `${folder}/${name}` };
}

/** @param {esbuild.BuildOptions} options */
function buildStyles(options) {
  return esbuild.build({
    ...options,
    target: STYLE_BROWSERS,
    entryPoints: [
      { in: 'src/start/base.css', out: 'style/base' },
      { in: 'src/files/custom.css', out: STYLE.replace('.css', '') },
    ],
    metafile: true,
    loader: { '.woff': 'copy', '.woff2': 'copy', '.ttf': 'empty', '.eot': 'empty', '.svg': 'empty' },
    assetNames: 'style/custom2/[name]',
    plugins: [icons, iconFonts('first')],
  });
}

async function copyFiles() {
  const jquery = await readFile(JQUERY, 'utf8');
  await mkdir(`${NEW_APP}/script`, { recursive: true });
  await Promise.all([
    writeFile(`${NEW_APP}/script/jquery.js`, `${COMPILE_AT_ONCE}\n${jquery}`),
    cp('www/media', `${NEW_APP}/media`, { recursive: true }).then(() => copyIcons(`${NEW_APP}/media/icon`)),
    copyPage('www/index.html', `${NEW_APP}/index.html`),
  ]);
}

/**
 * What the client downloads by itself runs only when it matches these digests.
 * @param {string[]} paths
 */
async function writeDigests(paths) {
  const digests = await Promise.all(paths.map(async (path) => [`app/${path}`, await digestOf(`${NEW_APP}/${path}`)]));
  await writeFile(`${NEW_APP}/integrity.json`, JSON.stringify({ version, files: Object.fromEntries(digests) }));
}

/**
 * Brotli at its best takes too long to be done for each request: servers send this copy.
 * @param {string} path
 */
async function compress(path) {
  const file = `${NEW_APP}/${path}`;
  await writeFile(`${file}.br`, await promisify(brotliCompress)(await readFile(file)));
}
