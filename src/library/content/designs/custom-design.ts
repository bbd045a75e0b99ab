import { isUnset } from '../../../pure/nothing';
import { css } from '../../core/style-tags';
import { screens } from '../../ui/screens';
import { cacheImage } from '../cache-image';
import { pageStyle } from '../page-style';
import { fontNames, fontRecord } from '../page-style/font';
import { declare } from './declare';

/** By size, then by `<designer name>:<state>:<property>`. */
export type CustomStyles = Record<string, Record<string, any>>;

/** The name of the whole block among the names of its parts. */
const WHOLE = 'kesto-htmlgen-container';

/**
 * Writes the styles of a designed block or view as a sheet. With a scope the sheet goes when nothing in the page matches
 * it any more, unless `removalCheck` says false.
 */
export function customDesign(
  styles: CustomStyles,
  styleId: string,
  _sizeAttribute?: unknown,
  scopeSelector?: string | null,
  _size?: unknown,
  removalCheck?: (() => unknown) | null,
  noMediaFor1024?: boolean,
): void {
  const sheets = Object.entries(screens.designMediaQuerys).map(([size, media]) => {
    const rules = Object.entries(styles?.[size] ?? {}).flatMap(([key, value]) => rule(key, value, scopeSelector));
    if (!rules.length) return '';
    return size === '1024' && noMediaFor1024 === true ? rules.join(' ') : `${media} { ${rules.join(' ')} }`;
  });
  css.new(sheets.filter(Boolean).join(' '), styleId);
  if (scopeSelector) removeWithScope(styleId, scopeSelector, removalCheck);
}

function rule(key: string, given: any, scope?: string | null): string[] {
  const [designer, state, property] = key.split(':');
  const selector = select(designer, state, scope);
  if (property === 'css') return [`${selector}{ ${given} }`];
  let value = given;
  if (property === 'background-image') value = cacheImage(/\([^)]*$/.test(value) ? `${value})` : value);
  if (property === 'font-family') {
    pageStyle.font(value);
    value = fontRecord(value)?.family;
    if (isUnset(value)) return [];
    value = fontNames(value);
  }
  return [`${selector}{ ${declare(property, value).join('; ')}; }`];
}

/** The scope is the block itself. Parts may name an element within them: `title span`. */
function select(designer: string, state: string, scope?: string | null): string {
  const stated = state ? `[data-designer-state="${state}"]` : '';
  if (designer === WHOLE) return `${scope ?? ''}${stated}` || `[data-designer="${WHOLE}"]`;
  const [name, ...inner] = designer.split(' ');
  return [scope, stated, `[data-designer="${name}"]`, ...inner].filter(Boolean).join(' ');
}

function removeWithScope(styleId: string, scope: string, removalCheck?: (() => unknown) | null): void {
  const { intervals } = css;
  clearInterval(intervals[styleId]);
  intervals[styleId] = setInterval(() => {
    if (document.querySelector(scope) || (removalCheck && removalCheck() === false)) return;
    clearInterval(intervals[styleId]);
    delete intervals[styleId];
    $(`style[id="${styleId}"]`).remove();
  }, 1000);
}
