import { getText } from '../../../../library/core/get-text';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { isUnset } from '../../../../pure/nothing';
import { hasOwn, own } from '../../../../pure/own';
import { blocksIn, keyOf } from '../../blocks';
import type { Columns, Values, Words } from '../../definition';
import type { Options } from '../../options';

/** What can be taken into a row. A leaf has columns, a branch leads to further choices. */
export interface Choice {
  data?: Columns;
  values?: Choices;
  label?: Words;
  btn_label?: Words;
  btn_icon?: string;
  btn_html?: string;
  no_btn?: unknown;
  helper?: Words;
  hide_helper?: unknown;
  /** The tooltip of a row that has taken it. */
  btn_helper?: Words;
  /** Keys of columns: the row must hold none of these, and all of those. */
  disableIf?: string[];
  enableIf?: string[];
  qk_app_type?: unknown;
  auto_size?: unknown;
}

export type Choices = Record<string, Choice>;
export type KeyedChoice = [key: string, choice: Choice];

export const choiceTitle = ([key, choice]: KeyedChoice): string =>
  getText(choice.btn_label || choice.label || key, true);

/** The tree of a column. Some forms borrow the rules that an offer can have. */
export function treeOf(option: Options): Choices {
  const path = ['offers', '1', 'publicOpts', 'jsonData', 'out', 'values'];
  const borrowed = isOn(option('rowsHack')) && path.reduce<any>((part, key) => own(part, key), localCache);
  return parseJson(borrowed || option('values'));
}

const listOf = (level: unknown): KeyedChoice[] =>
  Object.entries<Choice>(parseJson(level)).filter(([, choice]) => choice);

export const CHOICE_BLOCK = '.rules';

/** The columns of all that a row has taken. */
export const columnsOf = (entry: JQuery): Columns =>
  Object.assign({}, ...Array.from(entry.children(CHOICE_BLOCK), (block) => $(block).data('columns')));

/** The choices of a level that go with what a row holds already. */
export function offeredFor(entry: JQuery, level?: Choices): KeyedChoice[] {
  const held = blocksIn(entry).map(keyOf);
  const isHeld = (key: string): boolean => held.includes(key);
  return listOf(level).filter(
    ([, choice]) =>
      !Object.values(choice.disableIf || []).some(isHeld) &&
      Object.values(choice.enableIf || []).every(isHeld) &&
      fitsApp(choice.qk_app_type) &&
      addsTo(entry, choice),
  );
}

/** A row stores one value for each column: a leaf that brings no new one would only replace what was filled in. */
function addsTo(entry: JQuery, { data, values }: Choice): boolean {
  if (!data) return offeredFor(entry, values).length > 0;
  const [keys, taken] = [Object.keys(data), columnsOf(entry)];
  return !keys.length || keys.some((key) => !hasOwn(taken, key));
}

function fitsApp(wanted: unknown): boolean {
  if (isUnset(wanted)) return true;
  const appType = globalThis.$usermeta?.qk_app_type ?? whitelabel.data?.settings?.qk_app_type;
  return Number(wanted) === Number(appType ?? 0);
}

/** A stored row doesn't tell what was chosen for it: every leaf counts that has one of its columns. */
export function leavesOf(row: Values, level?: Choices): KeyedChoice[] {
  return listOf(level).flatMap(([key, choice]): KeyedChoice[] => {
    if (!choice.data) return leavesOf(row, choice.values);
    return Object.keys(choice.data).some((column) => hasOwn(row, column)) ? [[key, choice]] : [];
  });
}

/** All columns that the leaves of a tree can bring into a row. */
export const columnsIn = (level: unknown): Columns =>
  Object.assign({}, ...listOf(level).map(([, { data, values }]) => data ?? columnsIn(values)));

/** The two kinds of surcharges share their columns, and a flag tells them apart. */
export function surchargeChoice(row: Values, tree: Choices): Choices {
  const key = isOn(row.basket_value_smaller) ? 'basket_value_smaller' : 'basket_value_greater';
  return { [key]: tree[key] };
}
