import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';

export const { version } = JSON.parse(await readFile('package.json', 'utf8'));

/**
 * Where a build writes the delivered files. Those of the last one are served until all are there. Each command has a place
 * of its own: `npm test` may build while `npm start` does.
 */
export const NEW_APP = `dist/new-app-${process.argv[2]}`;

/** Where the page looks for scripts, below the delivered files. */
export const SCRIPTS = 'script/custom2';

/** Asks the browser to compile a script beside the page while it arrives, and not function by function at its first use. */
export const COMPILE_AT_ONCE = '//# allFunctionsCalledOnLoad';

/** Browsers that still want the prefix of some properties. Style sheets are written without. */
export const STYLE_BROWSERS = ['chrome88', 'safari14.1'];

/** @type {import('esbuild').BuildOptions} */
export const COMMON = {
  bundle: true,
  target: 'es2020',
  charset: 'utf8',
  logLevel: 'warning',
  legalComments: 'none',
  define: {
    __VERSION__: JSON.stringify(version),
    'process.env.NODE_ENV': '"production"',
    __VUE_OPTIONS_API__: 'false',
    __VUE_PROD_DEVTOOLS__: 'false',
    __VUE_PROD_HYDRATION_MISMATCH_DETAILS__: 'false',
  },
};

/** @param {string} file */
export async function digestOf(file) {
  const hash = createHash('sha256').update(await readFile(file));
  return `sha256-${hash.digest('base64')}`;
}
