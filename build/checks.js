import { stat } from 'node:fs/promises';
import { NEW_APP, SCRIPTS } from './common.js';

/** In KB as it travels. On a slow phone every 20 more are a tenth of a second before the first dish. */
const LARGEST_LIBRARY = 150;

/**
 * A module with state, or a package, must exist once in the page: its copy in a second script would live a life of its own.
 * @param {import('esbuild').Metafile[]} metafiles
 */
export function checkHomes(metafiles) {
  const homes = new Map();
  for (const [script, { entryPoint, inputs }] of metafiles.flatMap(({ outputs }) => Object.entries(outputs)))
    for (const module of entryPoint ? Object.keys(inputs) : []) {
      if (/^(src\/pure\/|src\/files\/shared|library:|<define:)/.test(module)) continue;
      // There Vue only draws. What it follows is the library's own copy.
      if (script.endsWith('/structure.js') && /\/@?vue\//.test(module)) continue;
      if (homes.has(module)) throw new Error(`${module} is in ${homes.get(module)} and in ${script}`);
      homes.set(module, script);
    }
}

export async function checkSize() {
  const size = Math.round((await stat(`${NEW_APP}/${SCRIPTS}/relhaven.js.br`)).size / 1000);
  if (size > LARGEST_LIBRARY)
    throw new Error(`relhaven.js has ${size} KB, more than ${LARGEST_LIBRARY}: what could move to src/deferred/?`);
}
