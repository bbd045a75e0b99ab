// Takes the English names of languages, countries and currencies from the published CLDR data. Run it by hand:
//   npm install --prefix ../cldr cldr-localenames-full@37 cldr-numbers-full@37
//   node build/tables.js ../cldr/node_modules
// To add a code, write it into its table with any name first.
import { readFile, writeFile } from 'node:fs/promises';

/** What CLDR lacks or writes otherwise. */
const OWN_NAMES = {
  nb: 'Norwegian (Bokmål)',
  zh_CN: 'Chinese (Simplified)',
  zh_TW: 'Chinese (Traditional)',
  'pt-BR': 'Portuguese (Brazil)',
  'pt-PT': 'Portuguese (Portugal)',
  JEP: 'Jersey Pound',
};

/** The languages of most users stand above the others. */
const FIRST = ['en', 'fr', 'de', 'it'];

const folder = process.argv[2];
const { languages } = (await readEnglish('cldr-localenames-full', 'languages')).localeDisplayNames;
const { territories } = (await readEnglish('cldr-localenames-full', 'territories')).localeDisplayNames;
const { currencies } = (await readEnglish('cldr-numbers-full', 'currencies')).numbers;

await refresh('language-names', (code) => languages[code], byName);
await refresh('country-names', (code) => territories[code], byName);
await refresh('currency-names', (code) => currencies[code]?.displayName.replace(/ \(\d{4}–\d{4}\)$/, ''));

/**
 * @param {string} name
 * @param {string} file
 */
async function readEnglish(name, file) {
  return JSON.parse(await readFile(`${folder}/${name}/main/en/${file}.json`, 'utf8')).main.en;
}

/** @typedef {[code: string, name: string]} Entry */

/**
 * @param {string} table
 * @param {(code: string) => string | undefined} find
 * @param {(a: Entry, b: Entry) => number} [order] without it the entries stay in theirs
 */
async function refresh(table, find, order = () => 0) {
  const file = `src/deferred/texts/tables/${table}.json`;
  const ownNames = new Map(Object.entries(OWN_NAMES));
  /** @type {Entry[]} */
  const entries = Object.keys(JSON.parse(await readFile(file, 'utf8'))).map((code) => {
    const name = ownNames.get(code) ?? find(code);
    if (!name) throw new Error(`${table}: no name for ${code}`);
    return [code, name];
  });
  await writeFile(file, `${JSON.stringify(Object.fromEntries(entries.sort(order)), null, 2)}\n`);
}

/**
 * @param {Entry} a
 * @param {Entry} b
 */
function byName(a, b) {
  const place = (/** @type {Entry} */ [code]) => (FIRST.includes(code) ? FIRST.indexOf(code) : FIRST.length);
  return place(a) - place(b) || a[1].localeCompare(b[1], 'en');
}
