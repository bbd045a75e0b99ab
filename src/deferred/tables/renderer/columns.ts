import { getText } from '../../../library/core/get-text';
import { isRecord } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { element } from '../../forms/element';
import { heldBy } from '../cells';
import type { Size, Structure, TableColumn } from '../definition';
import { layoutOf } from '../layouts/stored';
import type { Renderer } from '.';

/** What the header and the rows must agree on: which columns there are, what they are called, and how wide they are. */

const NARROW = 991;
const USUAL_TEXT = 16;
const CLASSIC_WIDTH = 150;
const CLASSIC_TICK_WIDTH = 50;
/** What the frame of a classic table takes. */
export const CLASSIC_FRAME = 4;

export const isNarrow = (): boolean => window.innerWidth <= NARROW;

export const textScale = (): number =>
  Math.max(1, Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / USUAL_TEXT || 1);

export const twelfths = (size: Size): number => Number.parseFloat(String(size).replace('-', '.'));

export const columnTitle = (key: string, column: TableColumn): string =>
  getText(column.qable_label || column.label, true) || label(`table_${key}`);

export const isAmount = (column: TableColumn): boolean => ['money', 'tax'].includes(heldBy(column));

/** The keys of the columns that the table shows to this user, in their order. */
export function shownColumns(table: Renderer): string[] {
  const structure = table.head_structure;
  return inUsersOrder(structure, layoutOf(table.args).sort).filter((key) => {
    if ((table.disable_columns || []).includes(key) || table.isCustomizedMinus(key)) return false;
    return isOn(structure[key].qable) || table.isCustomizedPlus(key);
  });
}

/** The columns that the user has sorted come first. Until somebody does, the columns say where they stand. */
export function inUsersOrder(structure: Structure, sorted: string[]): string[] {
  const keys = Object.keys(structure).filter((key) => isRecord(structure[key]));
  const index = (key: string): number => Number.parseInt(String(structure[key].qable_order_index), 10) || 0;
  if (!sorted.length) return keys.sort((a, b) => index(a) - index(b));
  return [...new Set([...sorted.filter((key) => keys.includes(key)), ...keys])];
}

/** The key of the column in whose cell this one stands on a wide screen. Without its host, it has a cell of its own. */
export function hostOf(table: Renderer, key: string): string | undefined {
  const { qable_put: host, qable } = table.head_structure[key];
  if (!host || !isOn(qable) || table.isCustomizedPutRemoved(key)) return undefined;
  return table.head_final.includes(host) && !table.head_structure[host].qable_put ? host : undefined;
}

/** An empty cell of a column. */
export function columnCell(table: Renderer, key: string): HTMLElement {
  const [column, size] = [table.head_structure[key], table.getSize(key)];
  const ruled = (Number(column.qable_width) || CLASSIC_WIDTH) * table.textScale;
  const width = isOn(table.args.classic) ? ruled : table.getSizeInPx(size);
  const cell = emptyCell(`col-xs-12 col-md-${size}${isAmount(column) ? ' is-amount' : ''}`, width);
  cell.dataset.col = key;
  return cell;
}

export const tickCell = (table: Renderer): HTMLElement =>
  emptyCell('col-xs-1 col-md-0-5 checkable', isOn(table.args.classic) ? CLASSIC_TICK_WIDTH : table.getSizeInPx('0-5'));

/** The last cell. Its size "auto" moves it behind the tenth twelfth, past those that the others have `taken`. */
export function buttonsCell(table: Renderer, classes: string, taken: number): HTMLElement {
  const isAuto = table.buttons_size === 'auto';
  const size = isAuto ? 2 : table.buttons_size || 2;
  const push = isAuto ? Math.floor(10 - taken) : 0;
  return emptyCell(`col-xs-12 ${classes} col-md-${size}${push ? ` col-md-push-${push}` : ''}`, table.getSizeInPx(size));
}

const emptyCell = (classes: string, width: number | false): HTMLElement =>
  element('div', { class: `kesto-qable-entry ${classes}`, style: width !== false && `width:${width}px` });

/** What cells take together, as far as they have a width of their own and aren't hidden. */
export const widthOf = (cells: HTMLElement[]): number =>
  cells.reduce((sum, { style }) => sum + ((style.display !== 'none' && Number.parseFloat(style.width)) || 0), 0);
