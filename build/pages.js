import { readFile, writeFile } from 'node:fs/promises';
import * as esbuild from 'esbuild';
import { digestMark } from '../src/pure/digest-mark.js';
import { digestOf, NEW_APP, version } from './common.js';

/**
 * Writes the page of the web app, when all that it names is built.
 * @param {esbuild.BuildOptions} options
 */
export async function writeWebPage(options) {
  const { outputFiles } = await esbuild.build({
    ...options,
    entryPoints: ['src/files/head.ts'],
    define: { ...options.define, __FAILURE_WORDS__: JSON.stringify(await failureWords()) },
    sourcemap: false,
    write: false,
  });
  let page = await readPage('www/server.html');
  for (const [address, file] of page.matchAll(/"\/app\/([\w./]+)\?[\d.]+/g)) {
    const digest = await digestOf(`${NEW_APP}/${file}`);
    page = page.replace(address, `${address}&amp;${digestMark(digest)}" integrity="${digest}`);
  }
  await writeFile(
    'dist/server.html',
    page.replace('/* %head% */', () => outputFiles[0].text.trim()),
  );
}

/** The page says by itself that the library, and with it all words, could not be loaded. */
async function failureWords() {
  const read = async (/** @type {string} */ file) =>
    JSON.parse(await readFile(`src/library/texts/${file}.json`, 'utf8'));
  const messages = Object.entries((await read('own')).app_not_loaded);
  const words = messages.map(async ([code, message]) => {
    const { reload } = { ...(await read(`app/${code}`)), ...(await read(`library/${code}`)) };
    return [code, [message, reload]];
  });
  return Object.fromEntries(await Promise.all(words));
}

/**
 * @param {string} from
 * @param {string} to
 */
export async function copyPage(from, to) {
  await writeFile(to, await readPage(from));
}

/** @param {string} file */
async function readPage(file) {
  const [page, body] = await Promise.all([readFile(file, 'utf8'), readFile('www/body.html', 'utf8')]);
  return page.replace('%body%\n', body).replaceAll('%version%', version);
}
