import { readdir, readFile, writeFile } from 'node:fs/promises';
import { NEW_APP } from './common.js';

/** The folder of the package that a file belongs to. */
const PACKAGE = /^.*node_modules\/(@[^/]+\/)?[^/]+/;
const OF_LICENCE = /licen[cs]e|^copying|^notice/i;
const CODE = /\.(c|m)?js$|\.css$/;
const COMMENT = /\/\*[\s\S]*?\*\//g;
/** By these marks authors ask that a comment stays. A file may hold the work of others too. */
const IS_NOTICE = /^\/\*!|@(license|preserve)\b/;

/**
 * Writes the notices that must go with the packages in the delivered files.
 * @param {import('esbuild').Metafile[]} metafiles of all that is built
 * @param {string[]} copied files that are delivered as they are
 */
export async function writeLicences(metafiles, copied) {
  const inputs = metafiles.flatMap(({ outputs }) =>
    Object.values(outputs).map((output) => Object.entries(output.inputs)),
  );
  const built = inputs.flat().filter(([, { bytesInOutput }]) => bytesInOutput);
  /** @type {Map<string, string[]>} */
  const packages = new Map();
  for (const file of new Set([...built.map(([name]) => name.replace('?inline', '')), ...copied])) {
    const folder = file.match(PACKAGE)?.[0];
    if (folder) packages.set(folder, [...(packages.get(folder) ?? []), file]);
  }

  // Many share one text.
  /** @type {Map<string, string[]>} */
  const notices = new Map();
  const found = [...packages].sort().map(([folder, files]) => noticesOf(folder, files));
  for (const { name, texts } of await Promise.all(found))
    for (const text of texts) notices.set(text, [...(notices.get(text) ?? []), name]);
  const sections = [...notices].map(([text, names]) => `${names.join('\n')}\n\n${text}\n`);
  await writeFile(`${NEW_APP}/licences.txt`, sections.join(`\n${'-'.repeat(80)}\n\n`));
}

/**
 * @param {string} folder
 * @param {string[]} files
 */
async function noticesOf(folder, files) {
  const { name, version, license } = JSON.parse(await readFile(`${folder}/package.json`, 'utf8'));
  const own = (await readdir(folder)).filter((name) => OF_LICENCE.test(name)).map((name) => `${folder}/${name}`);
  // Some packages only name their licence, as in "(MIT AND OFL-1.1)".
  const named = String(license).match(/(?!AND|OR)\b[\w.-]+/g) ?? [];
  const texts = await readAll(own.length ? own : named.map((id) => `build/licences/${id}.txt`));
  const code = await readAll(files.filter((file) => CODE.test(file)));
  const comments = code.flatMap((text) => text.match(COMMENT) ?? []).filter((comment) => IS_NOTICE.test(comment));
  const notices = [...texts, ...comments].map((text) => text.replaceAll('\r', '').trim());
  return { name: `${name} ${version} (${license})`, texts: new Set(notices) };
}

const readAll = (/** @type {string[]} */ files) => Promise.all(files.map((file) => readFile(file, 'utf8')));
