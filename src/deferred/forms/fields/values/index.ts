import { getText } from '../../../../library/core/get-text';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { isRecord } from '../../../../pure/deep-merge';
import { isOff, isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { asLength } from '../../../../pure/length';
import { itemsOf, sortByDrag } from '../../../pickers/sorting';
import { blocksIn } from '../../blocks';
import type { Values } from '../../definition';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';
import { drawInside, grip, readInside, settleDependencies, trashButton } from '../nesting';
import { addHead, setCollapsed } from './collapsing';

const ENTRY = '.values-block';

/** What the record held for an entry. */
const storedEntries = new WeakMap<HTMLElement, Values>();

/** One group of columns, as often as somebody wants it. */
export function render(form: Form): undefined {
  const option = optionsOf(form);
  const root = (form.current.block as JQuery).addClass('vrel-form-values');
  const face = [icon(option('btn_icon') || icons.plus), getText(option('btn_title') || 'new', true)];
  const add = btn(`${option('btn_class') || 'button-green'} button-tab values-add button-bigger`, face, () => {
    settleDependencies(form, addEntry(form, root, null));
    separate(form, root);
  });
  root.append(div('kesto-block vrel-form-entry-add', add));

  for (const stored of readEntries(form.helpers.getVal(), option)) addEntry(form, root, stored);
  settleDependencies(form, root);
  separate(form, root);
  if (isOn(option('sortable'))) sortByDrag(root, { items: ENTRY, isVertical: true, onDrop: () => changed(form, root) });
}

export function collect(form: Form): string {
  const root = form.form_collect.current;
  const option = optionsOf(form, root);
  const keyColumn = option('values_object_key');
  const entries = Array.from(itemsOf(root, ENTRY), (entry): [key: string, values: Values] => {
    const [faults, stored] = [form.errors.length, storedEntries.get(entry)];
    const values = readInside(form, $(entry), stored);
    if (form.errors.length > faults && !form.easyCollectActive) setCollapsed($(entry), false);
    return [values[keyColumn] ?? stored?.[keyColumn] ?? '', values];
  });
  return JSON.stringify(keyColumn ? Object.fromEntries(entries) : entries.map(([, values]) => values));
}

export const example = '[]';

/** The entries of a stored value. One column may stand outside, as the key of its entry. */
export function readEntries(value: unknown, option: Options): Values[] {
  const keyColumn = option('values_object_key');
  const entries = Object.entries(parseJson(value)).filter((entry): entry is [string, Values] => isRecord(entry[1]));
  return entries.map(([key, stored]) => (keyColumn ? { ...stored, [keyColumn]: key } : stored));
}

function addEntry(form: Form, root: JQuery, stored: Values | null): JQuery {
  const option = optionsOf(form, root);
  const entry = div('values-block vrel-form-entry');
  entry.toggleClass('j-shadow', isOn(option('values_line')) || isOn(option('values_lines')));
  if (option('values_block_width') && !form.isMobile) entry.css('width', asLength(option('values_block_width')));
  if (isOn(option('sortable'))) entry.addClass('has-grip').append(grip(entry));
  entry.append(trashButton(form, entry, 'values-deletor', () => changed(form, root)));
  // An error of the whole field stays below them all.
  root.children(`${ENTRY}, .vrel-form-entry-add`).last().after(entry);

  drawInside(form, entry, option('values'), stored);
  $(blocksIn(entry)).addClass('force-display');
  if (stored) storedEntries.set(entry[0], stored);
  if (option('collapse') && !isOff(option('collapse'))) addHead(entry, String(option('collapse')), !!stored);
  return entry;
}

function changed(form: Form, root: JQuery): void {
  separate(form, root);
  form.helpers.changed(root);
}

/** Puts the column's word between the entries, however they have come to stand. */
function separate(form: Form, root: JQuery): void {
  const word = form.helpers.getOption(root, 'values_rules');
  root.children('.values-or').remove();
  if (word) for (const entry of itemsOf(root, ENTRY).slice(1)) entry.before(div('values-or', getText(word, true))[0]);
}
