import { copyFile, mkdir, readFile } from 'node:fs/promises';

const FOLDER = 'src/library/ui/icons';

/** How the classes of the picture set begin. */
const PICTURE = 'kesto-icon-';

/**
 * Serves `@import "icons"`: the app's own drawings as masks, in the text's colour, for the class names of the icon fonts
 * and picture sets that they stand for. Other style sheets draw with `--icon-<name>`.
 * @type {import('esbuild').Plugin}
 */
export const icons = {
  name: 'icons',
  setup(build) {
    build.onResolve({ filter: /^icons$/ }, () => ({ path: 'icons', namespace: 'icons' }));
    build.onLoad({ filter: /.*/, namespace: 'icons' }, async () => ({ contents: await writeIcons(), loader: 'css' }));
  },
};

const MASK = `
  display: inline-block;
  width: 1.2em;
  height: 1.2em;
  vertical-align: -0.22em;
  -webkit-mask: var(--icon) center / contain no-repeat;
  mask: var(--icon) center / contain no-repeat;`;

async function writeIcons() {
  /** @type {Record<string, string[]>} */
  const table = JSON.parse(await readFile(`${FOLDER}/icons.json`, 'utf8'));
  const drawings = Object.keys(table).map(async (name) => {
    const drawing = await readFile(`${FOLDER}/${name}.svg`, 'utf8');
    return `--icon-${name}: url("data:image/svg+xml,${inUrl(drawing)}");`;
  });
  const selectors = Object.values(table).flat().flatMap(selectorsOf);
  return [
    `:root { ${(await Promise.all(drawings)).join('\n')} }`,
    `${selectors.filter(isGlyph)} { ${MASK} background: currentColor; content: ""; }`,
    // Who only names an icon font downloads it, though none of its glyphs is shown.
    `${selectors.filter(isGlyph).map((glyph) => glyph.replace('::before', ''))} { font-family: inherit; }`,
    // A picture takes its colour from its background, which callers set.
    `${selectors.filter((selector) => !isGlyph(selector))} { ${MASK} background-color: currentColor; }`,
    ...Object.entries(table)
      .filter(([, classes]) => classes.length)
      .map(([name, classes]) => `${classes.flatMap(selectorsOf)} { --icon: var(--icon-${name}); }`),
  ].join('\n');
}

/**
 * Businesses' own style sheets ask for the same drawings as files, under the names that they have in the picture set.
 * @param {string} folder
 */
export async function copyIcons(folder) {
  /** @type {Record<string, string[]>} */
  const table = JSON.parse(await readFile(`${FOLDER}/icons.json`, 'utf8'));
  await mkdir(folder, { recursive: true });
  const copies = Object.entries(table).flatMap(([name, classes]) =>
    classes
      .filter((other) => other.startsWith(PICTURE))
      .map((other) => copyFile(`${FOLDER}/${name}.svg`, `${folder}/${other.slice(PICTURE.length)}.svg`)),
  );
  await Promise.all(copies);
}

/**
 * Glyphs of the fonts stand before the element's content; a picture is the element itself, in both picture sets.
 * @param {string} name
 */
const selectorsOf = (name) =>
  name.startsWith(PICTURE) ? [`.${name}`, `.${name.replace('icon', 'cicon')}`] : [`.${name}::before`];

/** @param {string} selector */
const isGlyph = (selector) => selector.endsWith('::before');

/** @param {string} svg */
const inUrl = (svg) =>
  svg
    .trim()
    .replaceAll('"', "'")
    .replace(/[<>#%\n]/g, encodeURIComponent);
