import { copyFile, mkdir, readFile } from 'node:fs/promises';

const FOLDER = 'src/library/ui/icons';

/**
 * Serves `@import "icons"`: the app's own drawings as masks, in the text's colour, for the class names of the icon fonts
 * that they stand for.
 * @type {import('esbuild').Plugin}
 */
export const icons = {
  name: 'icons',
  setup(build) {
    build.onResolve({ filter: /^icons$/ }, () => ({ path: 'icons', namespace: 'icons' }));
    build.onLoad({ filter: /.*/, namespace: 'icons' }, async () => ({ contents: await writeIcons(), loader: 'css' }));
  },
};

async function writeIcons() {
  /** @type {Record<string, string[]>} */
  const table = JSON.parse(await readFile(`${FOLDER}/icons.json`, 'utf8'));
  const drawn = Object.entries(table).filter(([, classes]) => classes.length);
  const rules = drawn.map(async ([name, classes]) => {
    const drawing = await readFile(`${FOLDER}/${name}.svg`, 'utf8');
    return `${selectors(classes)} { --icon: url("data:image/svg+xml,${inUrl(drawing)}"); }`;
  });
  return [
    `${selectors(drawn.flatMap(([, classes]) => classes))} {
      display: inline-block;
      width: 1.2em;
      height: 1.2em;
      background: currentColor;
      content: "";
      vertical-align: -0.22em;
      -webkit-mask: var(--icon) center / contain no-repeat;
      mask: var(--icon) center / contain no-repeat;
    }`,
    ...(await Promise.all(rules)),
  ].join('\n');
}

const FONT = 'kesto-icon-';

/**
 * Businesses' own style sheets ask for the same drawings as files, under the names that they had in the icon font.
 * @param {string} folder
 */
export async function copyIcons(folder) {
  /** @type {Record<string, string[]>} */
  const table = JSON.parse(await readFile(`${FOLDER}/icons.json`, 'utf8'));
  await mkdir(folder, { recursive: true });
  const copies = Object.entries(table).flatMap(([name, classes]) =>
    classes
      .filter((other) => other.startsWith(FONT))
      .map((other) => copyFile(`${FOLDER}/${name}.svg`, `${folder}/${other.slice(FONT.length)}.svg`)),
  );
  await Promise.all(copies);
}

/** @param {string[]} classes */
const selectors = (classes) => classes.map((name) => `.${name}::before`).join(', ');

/** @param {string} svg */
const inUrl = (svg) =>
  svg
    .trim()
    .replaceAll('"', "'")
    .replace(/[<>#%\n]/g, encodeURIComponent);
