import { readFile } from 'node:fs/promises';

/** The lists of what the deferred scripts add to the page, by script, as files of `src/deferred/`. */
const LISTS = { deferred: ['index', 'ordering/basket/registry'], tools: ['tools'] };

/** The page names of all deferred members. The library keeps a place for each, long before their scripts arrive. */
export async function deferredMembers() {
  const entries = Object.entries(LISTS).map(async ([script, files]) => {
    const texts = await Promise.all(files.map((file) => readFile(`src/deferred/${file}.ts`, 'utf8')));
    return [script, texts.flatMap(namesIn)];
  });
  return Object.fromEntries(await Promise.all(entries));
}

/** @param {string} text */
function namesIn(text) {
  const list = text.match(/^export const \w+ = \{\n(.*?)^\}/ms)?.[1] ?? '';
  return [...list.matchAll(/^ {2}'?(\w[\w.]*)'?[:,]/gm)].map(([, name]) => name);
}
