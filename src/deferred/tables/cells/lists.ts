import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { parseJson } from '../../../pure/json';
import type { CellType } from './cell';
import { asTyped, partsOf, styleAttribute } from './markup';

const PILL = 'inline-block w-100 fellipsis m-2 alert-kesto-1 b-radius-20 f-13';

export const keysAndValues: CellType = ({ value }) => pills(parseJson(value), asTyped);

export const tickedLines: CellType = ({ value }) =>
  block(
    Object.values(parseJson(value)).map(
      (line) => `<div class="kesto-block">${icon(icons.checkbox_checked)} ${asTyped(line)}</div>`,
    ),
  );

export const badges: CellType = ({ value, column }) => {
  const looks = `class="badge ${column.badge_class || 'button-green'} fw-600"${styleAttribute(column.badge_style)}`;
  return block(partsOf(value, column.splitter || ',').map((part) => `<span ${looks}>${asTyped(part)}</span> `));
};

/** "[2] Soup" for each entry. */
export function pills(entries: Record<string, unknown>, nameOf: (key: string) => string | number): string {
  return block(
    Object.entries(entries).map(
      ([key, value]) => `<div class="${PILL}" style="padding:3px 8px">[${asTyped(value)}] ${nameOf(key)}</div>`,
    ),
  );
}

const block = (parts: string[]): string => `<div class="block w-100">${parts.join('')}</div>`;
