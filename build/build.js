import { createHash } from 'node:crypto';
import { cp, mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import * as esbuild from 'esbuild';
import { copyIcons, icons } from './icons.js';

const { version } = JSON.parse(await readFile('package.json', 'utf8'));

/** The scripts of the library, which the page loads one by one. Their names are part of every installed app. */
const LIBRARY = ['basic', 'vars', 'options', 'translations', 'modals', 'relhaven', 'login', 'content'];
const STYLE = 'style/custom2/custom.min.css';

/** @type {esbuild.BuildOptions} */
const COMMON = {
  bundle: true,
  target: 'es2020',
  charset: 'utf8',
  logLevel: 'warning',
  legalComments: 'none',
  define: {
    __VERSION__: JSON.stringify(version),
    'process.env.NODE_ENV': '"production"',
    __VUE_OPTIONS_API__: 'true',
    __VUE_PROD_DEVTOOLS__: 'false',
    __VUE_PROD_HYDRATION_MISMATCH_DETAILS__: 'false',
  },
};

/** Writes all delivered files to `dist/` and returns how many scripts they are. */
export async function buildApp({ debug = false } = {}) {
  /** @type {esbuild.BuildOptions} */
  const options = { ...COMMON, format: 'iife', minify: !debug, sourcemap: debug && 'inline', outdir: 'dist/app' };
  await rm('dist/app', { recursive: true, force: true });
  const [scripts] = await Promise.all([
    esbuild.build({
      ...options,
      entryPoints: [...LIBRARY.map((name) => entry('script/custom2', name)), entry('script/pages', 'index')],
      metafile: true,
    }),
    // The boot script carries copies of library modules, which the library replaces when it arrives.
    esbuild.build({ ...options, entryPoints: [entry('script/custom', 'app')] }),
    esbuild.build({
      ...options,
      entryPoints: [
        { in: 'src/start/base.css', out: 'style/base' },
        { in: 'src/files/custom.css', out: STYLE.replace('.css', '') },
      ],
      loader: { '.woff': 'copy', '.woff2': 'copy', '.ttf': 'empty', '.eot': 'empty', '.svg': 'empty' },
      assetNames: 'style/custom2/[name]',
      plugins: [icons],
    }),
    copyPages(),
  ]);
  checkHomes(scripts.metafile);
  await writeDigests();
  return Object.keys(scripts.metafile.outputs).length + 1;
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

/**
 * A module with state, or a package, must exist once in the page: its copy in a second script would live a life of its own.
 * @param {esbuild.Metafile} metafile
 */
function checkHomes({ outputs }) {
  const homes = new Map();
  for (const [script, { entryPoint, inputs }] of Object.entries(outputs))
    for (const module of entryPoint ? Object.keys(inputs) : []) {
      if (module.startsWith('src/pure/')) continue;
      if (homes.has(module)) throw new Error(`${module} is in ${homes.get(module)} and in ${script}`);
      homes.set(module, script);
    }
}

async function copyPages() {
  await mkdir('dist/app/script', { recursive: true });
  await Promise.all([
    cp('node_modules/jquery/dist/jquery.min.js', 'dist/app/script/jquery.js'),
    cp('www/media', 'dist/app/media', { recursive: true }).then(() => copyIcons('dist/app/media/icon')),
    copyPage('www/server.html', 'dist/server.html'),
    copyPage('www/index.html', 'dist/app/index.html'),
  ]);
}

/**
 * @param {string} from
 * @param {string} to
 */
async function copyPage(from, to) {
  const [page, body] = await Promise.all([readFile(from, 'utf8'), readFile('www/body.html', 'utf8')]);
  await writeFile(to, page.replace('%body%\n', body).replaceAll('%version%', version));
}

/** What the client downloads by itself runs only when it matches these digests. */
async function writeDigests() {
  const paths = [STYLE, ...LIBRARY.map((name) => `script/custom2/${name}.js`)].map((path) => `app/${path}`);
  const digests = paths.map(async (path) => {
    const digest = createHash('sha256')
      .update(await readFile(`dist/${path}`))
      .digest('base64');
    return [path, `sha256-${digest}`];
  });
  const files = Object.fromEntries(await Promise.all(digests));
  await writeFile('dist/app/integrity.json', JSON.stringify({ version, files }));
}
