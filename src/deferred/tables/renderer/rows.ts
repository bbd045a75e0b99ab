import { follow } from '../../../library/content/view/follow';
import { observe } from '../../../library/content/view/observe';
import { addTip } from '../../../library/ui/elements/tip';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Values } from '../../forms/definition';
import { element } from '../../forms/element';
import type { Rows } from '../../rows/cached-rows';
import { whenRemoved } from '../../ui/when-removed';
import type { RowId } from '../definition';
import type { Renderer } from '.';
import { fitSoon } from './fit-height';
import { isTabular } from './roles';
import { rowFiller } from './row-cells';
import { showSort } from './sort';
import { isAllTicked } from './ticks';

export interface DrawnRow {
  id: string;
  element: HTMLElement;
  values: Values;
  /** Ends the following of its values, which begins with its first cells. */
  stop?: () => void;
}

/** The largest page that a user can choose. */
const WHOLE = 200;
const LEAST_ROW_HEIGHT = 40;
/** Milliseconds of work between two frames, and the rows between two looks at the clock. */
const SLICE = 8;
const STEP = 5;

/**
 * The rows of a table on the screen. Each is there at once with its id, its place and its tick. Of a very long list only
 * the first screenful has its cells by then: the others get theirs between frames, or when they come into view.
 */
export class DrawnRows {
  /** Whole numbers come first and ascending, as in the cache. */
  private byId: Record<string, DrawnRow> = Object.create(null);
  private waiting = new Set<DrawnRow>();
  private changed = new Set<DrawnRow>();
  private timer = 0;

  constructor(private table: Renderer) {
    whenRemoved(table.container, () => this.forget(Object.values(this.byId)));
    const cameIntoView = ({ target, skipped }: Event & { skipped?: boolean }): void => {
      const row = this.waiting.size && !skipped ? this.byId[(target as HTMLElement).dataset.id ?? ''] : undefined;
      if (row && this.waiting.has(row)) this.fill([row]);
    };
    table.container[0].addEventListener('contentvisibilityautostatechange', cameIntoView, true);
  }

  get(id: RowId): DrawnRow | undefined {
    return this.byId[id];
  }

  /** Anybody may take a row out of the page, without telling. */
  all(): DrawnRow[] {
    this.forget(Object.values(this.byId).filter((row) => !this.isThere(row)));
    return Object.values(this.byId);
  }

  put(rows: Rows, order: RowId[] | Unset): void {
    const { table } = this;
    // Servers that join other tables may name a row more than once.
    const ids = new Set(Array.isArray(order) && order.length ? order.map(String) : Object.keys(rows));
    const blank = blankRow(table);
    const [added, due] = [document.createDocumentFragment(), [] as DrawnRow[]];
    const [container] = table.container;
    this.all();

    for (const id of ids) {
      const [values, there] = [own(rows, id), this.byId[id]];
      if (!values) continue;
      if (there) container.insertBefore(added, there.element); // new rows keep their place in the reply
      if (there && !there.element.classList.contains('rerender')) continue;
      const row = { id, values, element: there?.element ?? added.appendChild(blank.cloneNode() as HTMLElement) };
      if (there) {
        this.forget([there]);
        row.element.classList.remove('rerender');
      } else row.element.setAttribute('data-id', id);
      this.byId[id] = row;
      due.push(row);
    }
    container.append(added);
    this.fillAll(due);
    showSort(table);
    if (isAllTicked(table)) table.checkable_check();
    fitSoon(table);
  }

  /** Fits the rows to a new header. */
  redraw(): void {
    const blank = blankRow(this.table);
    const lines = this.table.container.children('.kesto-qable-row').get();
    const rows = lines.flatMap(({ dataset }) => this.byId[dataset.id ?? ''] ?? []);
    for (const { element } of rows) {
      element.classList.toggle('with-max', blank.classList.contains('with-max'));
      element.style.width = blank.style.width;
      $(element).attr('role', blank.getAttribute('role'));
    }
    this.fillAll(rows);
    showSort(this.table);
    this.table.checkable_check();
    fitSoon(this.table);
  }

  /** Moves the rows into this order. */
  arrange(rows: DrawnRow[]): void {
    const isInPlace = rows.every((row, index) => !index || row.element.previousSibling === rows[index - 1].element);
    if (isInPlace) return;
    const [container] = this.table.container;
    const below = this.table.container.children('.kesto-qable-row').get(-1)?.nextSibling ?? null;
    for (const row of rows) container.insertBefore(row.element, below);
    const top = rows.slice(0, screenful());
    this.fill(top.filter((row) => this.waiting.has(row)));
  }

  private fillAll(rows: DrawnRow[]): void {
    // A plug-in that works on each row may count on having seen them all.
    if (rows.length <= WHOLE || this.table.every_row) this.fill(rows);
    else this.fillFromTop([...this.waiting, ...rows]);
  }

  private fillFromTop(rows: DrawnRow[]): void {
    this.waiting = new Set(rows);
    this.fill(rows.slice(0, screenful()));
    this.timer ||= window.setTimeout(() => requestAnimationFrame(() => this.fillSlice()));
  }

  private fillSlice(): void {
    const [end, rows] = [performance.now() + SLICE, [...this.waiting]];
    const fillRow = rowFiller(this.table);
    while (rows.length && performance.now() < end) this.fill(rows.splice(0, STEP), fillRow);
    this.timer = rows.length && window.setTimeout(() => this.fillSlice());
  }

  private fill(rows: DrawnRow[], fillRow = rowFiller(this.table)): void {
    const { table } = this;
    for (const row of rows) {
      this.waiting.delete(row);
      if (!this.isThere(row)) continue;
      table.current_row_id = row.id;
      vrel.try(() => fillRow(row), console.error);
      if (!row.stop) this.start(row);
      vrel.try(() => table.every_row && table.every_row($(row.element), row.id), console.error);
    }
  }

  /** Only what columns and buttons show is followed: what cells and plug-ins read besides is no reason to draw again. */
  private start(row: DrawnRow): void {
    const { head_final, head_structure, buttons, tip } = this.table;
    const localized = head_final.filter((key) => isOn(head_structure[key].localize));
    const keys = head_final.concat(...Object.values(buttons || {}).map((button) => button.condition_columns ?? []));
    // Read through a holder, the row also tells of the members that it gets later.
    row.stop = follow({ values: row.values }, ({ values }) => {
      for (const key of keys) void values[key];
      for (const key of localized) followText(values[key]);
      if (row.stop) this.fillAgain(row);
    });
    if (tip) vrel.try(() => addTip($(row.element), 'bottom', tip(row.id) as string), console.error);
  }

  private fillAgain(row: DrawnRow): void {
    if (!this.changed.size) queueMicrotask(() => this.fillChanged());
    this.changed.add(row);
  }

  private fillChanged(): void {
    const rows = [...this.changed].filter((row) => this.byId[row.id] === row);
    this.changed.clear();
    this.fill(rows);
  }

  private isThere = (row: DrawnRow): boolean => row.element.parentNode === this.table.container[0];

  private forget(rows: DrawnRow[]): void {
    for (const row of rows) {
      row.stop?.();
      this.waiting.delete(row);
      delete this.byId[row.id];
    }
  }
}

function blankRow(table: Renderer): HTMLElement {
  const classes = `kesto-qable-row${isAllTicked(table) ? ' checked' : ''}`;
  const row = element('div', { class: classes, role: isTabular(table) && 'row' });
  if (table.isPixelingDisabled()) row.classList.add('with-max');
  else row.style.width = `${table.totalPx}px`;
  return row;
}

/** An edit changes the text, but not its id in the row. */
function followText(id: string | number): void {
  const { texts } = observe({ texts: own(locales, id) });
  void Object.values(texts ?? {});
}

const screenful = (): number => Math.ceil(screen.height / LEAST_ROW_HEIGHT);
