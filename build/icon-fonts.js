import { readFile } from 'node:fs/promises';

const SHEETS = /(ionicons|font-awesome)\.css$/;
const GLYPH = /^\.([\w-]+):before$/;

/**
 * Cuts the sheets of the icon fonts in two. They name 1,400 glyphs that have no drawing of ours, which is a quarter of
 * what holds up the first paint; and none of them shows before its font has come. So these follow the first screen. Of
 * those that are drawn nothing is left to say.
 * @param {'first' | 'undrawn'} part
 * @returns {import('esbuild').Plugin}
 */
export const iconFonts = (part) => ({
  name: 'icon-fonts',
  setup(build) {
    build.onLoad({ filter: SHEETS }, async ({ path }) => {
      const table = JSON.parse(await readFile('src/library/ui/icons/icons.json', 'utf8'));
      const drawn = new Set(Object.values(table).flat());
      const isGlyph = (/** @type {string} */ selector) => GLYPH.test(selector);
      const isUndrawn = (/** @type {string} */ selector) =>
        isGlyph(selector) && !drawn.has(selector.replace(GLYPH, '$1'));
      const sheet = (await readFile(path, 'utf8')).replace(/\/\*[\s\S]*?\*\//g, '');

      let undrawn = '';
      const first = sheet.replace(/([^{};]*:before\s*)(\{[^}]*\})/g, (_rule, list, body) => {
        /** @type {string[]} */
        const selectors = list.trim().split(/\s*,\s*/);
        const ruleOf = (/** @type {string[]} */ some) => (some.length ? `${some}${body}` : '');
        undrawn += ruleOf(selectors.filter(isUndrawn));
        return ruleOf(selectors.filter((selector) => !isGlyph(selector)));
      });
      return { contents: part === 'first' ? first : undrawn, loader: 'css' };
    });
  },
});
