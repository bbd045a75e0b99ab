import { badge } from '../../../library/ui/elements/display/badge';
import type { Content } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { focusedBelow, replaceInFocus } from '../../../library/ui/focus';
import { asText } from '../../../pure/as-text';
import { isOff, isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { plainText } from '../../../pure/plain-text';
import { element } from '../../forms/element';
import { formatCell } from '../cells';
import type { TableColumn } from '../definition';
import type { Renderer } from '.';
import { buttonsCell, CLASSIC_FRAME, columnCell, columnTitle, hostOf, isNarrow, widthOf } from './columns';
import { isTabular } from './roles';
import { drawRowButtons } from './row-buttons';
import type { DrawnRow } from './rows';
import { showBox, tickBox } from './ticks';
import { foldCells, showFold } from './two-lines';

/** Where the parts of a column stand among all elements of a row. */
interface Slot {
  key: string;
  column: TableColumn;
  value: number;
  /** The title of a column in another one's cell, which is hidden with its value. */
  title: number;
  icon: number;
  /** Tells the button of an editable value from those beside it. */
  name: string | undefined;
}

type Parts = Partial<Record<'value' | 'title' | 'icon', Element>>;

/** Returns what gives a row its cells. All that rows share is made once, and copied for each. */
export function rowFiller(table: Renderer): (row: DrawnRow) => void {
  let pattern: ReturnType<typeof emptyCells> | undefined;
  const focused = [document.activeElement, ...focusedBelow()];
  return (row) => {
    const { element: line, values } = row;
    const former = focused.find((control) => line.contains(control));
    const place = former ? [...line.children].findIndex((cell) => cell.contains(former)) : -1;
    if (line.firstChild) $(line).empty();
    table.current_values = values;
    if (Array.isArray(values)) {
      line.append(...values.map((value, index) => plainCell(table, table.getKeyByIndex(index), value, row.id)));
      if (isTabular(table)) $(line).children().attr('role', 'cell');
      return;
    }

    pattern ??= emptyCells(table);
    const cells = pattern.cells.cloneNode(true) as DocumentFragment;
    const parts = cells.querySelectorAll<HTMLElement>('*');
    for (const slot of pattern.slots) showValue(table, row, slot, parts);
    if (table.checkable && line.classList.contains('checked')) showBox(parts[0], true);
    if (pattern.width) line.style.width = `${pattern.width}px`;
    if (pattern.wraps) line.classList.add('with-lines');
    line.append(cells);
    if (table.isMobile) showFold(line);
    if (table.buttons) drawRowButtons(table, row.id);
    // Who works with the keyboard keeps their place.
    if (!former) return;
    const successor = $(line.children[place]).find('[tabindex], a').addBack('[tabindex]')[0];
    replaceInFocus(former, successor);
    if (former === focused[0]) successor?.focus();
  };
}

function emptyCells(table: Renderer) {
  const narrow = isNarrow();
  const cells = document.createDocumentFragment();
  const parts = new Map<string, Parts>();
  const hosts = new Map<string, HTMLElement>();
  const insets = narrow ? [] : table.head_final.filter((key) => hostOf(table, key));
  let taken = table.checkable ? 0.5 : 0;
  table.override_head_structure = null;

  if (table.checkable) cells.append(tickBox(table, label('select')));
  for (const key of table.head_final.filter((name) => !insets.includes(name))) {
    const [cell, size] = [columnCell(table, key), table.getSize(key, true)];
    parts.set(key, furnish(table, cell, key, narrow));
    taken += size;
    if (taken > 12 && table.options.canExceed) {
      cell.classList.add('exceeded');
      cell.style.clear = 'both';
      taken = size;
    }
    hosts.set(key, cells.appendChild(cell));
  }
  for (const key of insets)
    parts.set(key, addInset(table, hosts.get(hostOf(table, key) as string) as HTMLElement, key));
  if (table.buttons) cells.append(buttonsCell(table, 'kesto-qable-buttons', taken));
  if (table.container.hasClass('as-lines')) foldCells(table, cells, hosts);
  if (isTabular(table)) for (const cell of cells.children) cell.setAttribute('role', 'cell');

  const all: (Element | undefined)[] = [...cells.querySelectorAll('*')];
  const slots = table.head_final.map((key): Slot => {
    const { value, title, icon } = parts.get(key) as Parts;
    const column = table.head_structure[key];
    const name = value?.getAttribute('role') ? plainText(columnTitle(key, column)) : undefined;
    return { key, column, value: all.indexOf(value), title: all.indexOf(title), icon: all.indexOf(icon), name };
  });
  const width = isOn(table.args.classic) && widthOf([...cells.children] as HTMLElement[]) + CLASSIC_FRAME;
  return { cells, slots, width, wraps: !!cells.querySelector('.exceeded') };
}

/** Puts a column's icon, title and value into its own cell. */
function furnish(table: Renderer, cell: HTMLElement, key: string, narrow: boolean): Parts {
  const column = table.head_structure[key];
  if (column.qable_icon) $(cell).addClass('with-icon').append(icon(column.qable_icon));
  const mark = cell.firstElementChild ?? undefined;
  if (narrow || isOn(table.args.list) || (isOn(column.qable_put_title) && !table.isCustomizedPutRemoved(key)))
    $(cell).addClass('has-label').append(emptyTitle(key, column));
  return { icon: mark, value: cell.appendChild(emptyValue(table, key, column)) };
}

function addInset(table: Renderer, host: HTMLElement, key: string): Parts {
  const column = table.head_structure[key];
  const title = isOn(column.qable_put_title) ? host.appendChild(emptyTitle(key, column)) : undefined;
  const value = host.appendChild(emptyValue(table, key, column));
  if (!title) value.style.padding = '0';
  host.classList.add('has-multiple');
  return { title, value };
}

function emptyTitle(key: string, column: TableColumn): HTMLElement {
  const title = element('strong', { class: 'color-secondary' });
  title.innerHTML = columnTitle(key, column);
  return title;
}

function emptyValue(table: Renderer, key: string, column: TableColumn): HTMLElement {
  const isEditable = isOn(column.edit) && !isOff(column.qable_edit) && !table.options.noEdit;
  return element('div', {
    'data-editable': isEditable ? 1 : 0,
    'data-real-key': column.col,
    'data-key': key,
    'data-type': column.type,
    ...(isEditable && table.ORM && { role: 'button', tabindex: 0 }),
  });
}

function showValue(table: Renderer, { id, values }: DrawnRow, slot: Slot, parts: NodeListOf<HTMLElement>): void {
  const { key, column } = slot;
  const [holder, raw] = [parts[slot.value], values[key]];
  const content = formatted(table, key, raw, id);
  const isEmpty = isUnset(content);
  const colours = own(column.qable_colors, asText(raw));

  holder.setAttribute('data-id', id);
  write(
    holder,
    colours ? badge(`fw-600 lato ${colours}`, typeof content === 'string' ? label(content) : content) : content,
  );
  if (slot.name) holder.setAttribute('aria-label', [slot.name, shownText(holder)].filter(Boolean).join(': '));
  if (typeof column.style === 'string' && !(isEmpty && isOn(column.style_onValue)))
    holder.style.cssText += column.style;
  if (isEmpty && isOn(column.qable_hide_on_null))
    for (const part of [holder, parts[slot.title]]) part?.classList.add('displayNone');
  if (column.qable_icon_class && !isEmpty && String(content) !== '0')
    $(parts[slot.icon]).addClass(column.qable_icon_class);
}

/** Without what a cell holds out of sight, such as the Unix seconds of a time. */
function shownText({ childNodes }: HTMLElement): string {
  const parts = [...childNodes].filter((part) => !(part as Element).classList?.contains('displayNone'));
  return parts
    .map(({ textContent }) => textContent)
    .join('')
    .trim();
}

/** A cell of a row that is a list of values, in the order of the structure. */
function plainCell(table: Renderer, key: string, value: unknown, id: string): HTMLElement {
  const cell = table.head_structure[key] ? columnCell(table, key) : element('div', { class: 'kesto-qable-entry' });
  write(cell, formatted(table, key, value, id));
  return cell;
}

/** What goes wrong in one cell costs only that cell. */
function formatted(table: Renderer, key: string, value: unknown, id: string): Content {
  try {
    return formatCell(table, table.head_structure[key]?.type, key, value, id);
  } catch (error) {
    console.warn('Error in Qable getHtml function', error);
    return '';
  } finally {
    table.override_head_structure = null;
  }
}

/** Most cells hold no markup, and the parser is slow to find that out. */
function write(holder: HTMLElement, content: Content): void {
  if (isUnset(content)) return;
  if (typeof content === 'object') $(holder).append(content as JQuery);
  else if (/[<&]/.test(String(content))) holder.innerHTML = String(content);
  else holder.textContent = String(content);
}
