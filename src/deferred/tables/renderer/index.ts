import { div } from '../../../library/ui/elements/element';
import { eachListed } from '../../../pure/each-listed';
import { isOff, isOn } from '../../../pure/flag';
import { asLength } from '../../../pure/length';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Values } from '../../forms/definition';
import { type CachedTable, loadedTable, type Rows } from '../../rows/cached-rows';
import { getElementType } from '../../rows/element-type';
import { type CellFormatters, cellFormatters } from '../cells';
import type { RowButton, RowId, Size, Structure, TableColumn, TableLook } from '../definition';
import { customizeTable } from '../layouts/dialog';
import { layoutOf, withLayouts } from '../layouts/stored';
import type { Loader } from '../loader';
import { twelfths } from './columns';
import { FORM_EDITS, FORM_MODS, listenForEdits } from './edit';
import { keepFitting } from './fit-height';
import { followWidth, measure } from './fit-width';
import { drawHeader, setHeaderSize } from './header';
import { showRoles } from './roles';
import { DrawnRows } from './rows';
import { sortRows } from './sort';
import { drawStatistics, statisticKinds } from './statistics';
import { listenForTicks, showTicks, tickedRows } from './ticks';
import { listenForUnfolding } from './two-lines';

/**
 * Draws one table: its header, rows and statistics. Whoever has the rows drives it. Without arguments it draws nothing,
 * and serves for its `form_types`.
 */
export class Renderer {
  args: TableLook;
  container: JQuery;
  /** Where the container stands, with the controls that belong to it. */
  parent: JQuery | undefined;
  head: JQuery | false = false;
  head_structure: Structure = {};
  /** Set by cells with columns of their own, while they draw them. */
  override_head_structure: Structure | null = null;
  /** The keys of the columns that rows draw, in their order. */
  head_final: string[] = [];
  disable_columns: string[] = [];

  /** The name under which the rows are cached and saved. */
  ORM: string | false = false;
  /** The table's own rows and structure: the cache may show those of a newer table of the same name. */
  ownTable: CachedTable | null = null;
  /** Who brings its rows, if it is a paged table. The registry may know a newer one of that name. */
  loader: Loader | null = null;
  drawn: DrawnRows;
  current_row_id: string | null = null;
  current_values: Values | undefined;
  sort_by = '';
  sort_type = '';
  itemsPerPage = 20;

  checkable = false;
  buttons: Record<string, RowButton> | false = false;
  buttons_size: Size | 'auto' = 2;
  every_row: TableLook['every_row'] | false = false;
  tip: TableLook['tip'] | null = null;
  onEdit: TableLook['onEdit'];
  form_mods = { ...FORM_MODS };
  form_edits = { ...FORM_EDITS };
  /** Set by whoever has the rows: draws header and rows anew, after the user has changed the layout. */
  reload = (): void => {};
  /** What the arguments have switched on. */
  options: Record<'canExceed' | 'noEdit' | 'print' | 'excel', boolean>;

  isMobile = false;
  /** Widths in px are meant for the usual size of text, and grow with it. */
  textScale = 1;
  totalWidth = 0;
  totalPx: number | undefined;

  no_statistics = false;
  statistic_container: JQuery | null = null;
  statistic_icons: Record<string, string> = {};
  statistics_labels: Record<string, string> = {};
  statistic_colors: Record<string, { format?: (value: any) => unknown }> = {};

  form_types: CellFormatters = cellFormatters(this);
  /** Set while values are taken out for a file or a printout. */
  disableOnValue?: boolean;
  disableCurrency?: boolean;
  isExporting?: boolean;
  convertDatetimeToDate?: boolean;

  constructor(
    parent?: JQuery | Unset,
    _small?: unknown,
    canExceed?: unknown,
    noEdit?: unknown,
    _cardStyle?: unknown,
    onEdit?: TableLook['onEdit'] | Unset,
    print?: unknown,
    excel?: unknown,
    _searchRequired?: unknown,
    args?: TableLook | Unset,
  ) {
    this.args = args || {};
    this.parent = parent ? $(parent) : undefined;
    this.options = { canExceed: isOn(canExceed), noEdit: isOn(noEdit), print: isOn(print), excel: isOn(excel) };
    if (onEdit) this.onEdit = onEdit;
    measure(this);

    for (const [key, { icon, title, format }] of Object.entries(statisticKinds())) {
      this.statistic_icons[key] = icon;
      this.statistics_labels[key] = title;
      this.statistic_colors[key] = { format };
    }

    this.container = div(`kesto-qable-container small animated fadeIn ${modeOf(this)}`);
    this.container.attr('data-offset-id', random.string(10));
    if (this.args.height) this.container.css('height', asLength(this.args.height));
    this.drawn = new DrawnRows(this);
    listenForTicks(this);
    listenForEdits(this);
    listenForUnfolding(this);
    if (!this.parent) return;
    this.parent.append(this.container);
    keepFitting(this);
    followWidth(this);
  }

  isPixelingDisabled(): boolean {
    const { pixeling, pixels, pixel, card, list } = this.args;
    return this.isMobile || [pixeling, pixels, pixel].some(isOff) || isOn(card) || isOn(list);
  }

  isOverflowXDisabled(): boolean {
    return this.isPixelingDisabled() || isOff(this.args['overflow-x']);
  }

  getSize(key: string, numeric: true): number;
  getSize(key: string, numeric?: unknown): Size;
  getSize(key: string, numeric?: unknown): Size {
    const chosen = own(this.args.override_sizes, key) || own(layoutOf(this.args).sizes, key);
    const size = chosen || this.getColumnOptions(key)?.qable_size || 1;
    return isOn(numeric) ? twelfths(size) : size;
  }

  getSizeInPx(size: Size): number | false {
    return !this.isPixelingDisabled() && Math.round((twelfths(size) / 12) * this.totalWidth);
  }

  getColumnOptions(key: string): TableColumn {
    return (this.override_head_structure || this.head_structure)[key];
  }

  getKeyByIndex(index: number): string {
    return Object.keys(this.head_structure)[index];
  }

  /** The rows and the structure behind the table. */
  getCachedTable(): CachedTable | undefined {
    if (this.ownTable || !this.ORM) return this.ownTable ?? undefined;
    return loadedTable(this.ORM) ?? loadedTable(getElementType(this.ORM));
  }

  setButtons(buttons: Record<string, RowButton>): void {
    const entries = eachListed(
      buttons,
      `the buttons of ${this.args.id || 'a table'}`,
      (button, key) => [key, button] as const,
    );
    // Without gaps it stays its owner's, who may add to it.
    this.buttons = entries.length === Object.keys(buttons || {}).length ? buttons : Object.fromEntries(entries);
  }

  /** A header needs the user's layout, which may have to be asked for: call `createHeader` from here. */
  whenReady(then: () => void): void {
    if (this.head) then();
    else withLayouts(this.args, then);
  }

  /** The first header stays until it is removed. */
  createHeader(structure: Structure): void {
    if (!this.head) drawHeader(this, structure || {});
  }

  removeHeader(): void {
    if (this.head) this.head.remove();
    this.container.children('.btns').remove();
    this.head = false;
    this.head_final = [];
    showRoles(this);
  }

  setHeaderSize(): void {
    setHeaderSize(this);
  }

  /** Old callers do this while the page scrolls. The style sheet keeps the header in view. For plug-ins. */
  headerFixed(): void {}
  headerSticky(): void {}

  /** Adds the rows that aren't there yet, and draws those again that carry the class "rerender". */
  put(rows: Rows, order?: RowId[] | Unset): void {
    this.drawn.put(rows || {}, order);
  }

  /** Orders the rows on the screen by `sort_by` and `sort_type`. */
  sort(): void {
    sortRows(this);
  }

  createStatistics(values?: Record<string, any> | Unset): void {
    if (!this.no_statistics) drawStatistics(this, values || {});
  }

  /** The ids of the ticked rows, from top to bottom. */
  getChecked(): string[] {
    return tickedRows(this).map((row) => row.dataset.id as string);
  }

  /** Switches the buttons that need ticked rows on or off. Whoever removes rows calls it. */
  checkable_check(): void {
    showTicks(this);
  }

  customizeTable(_button?: unknown, _event?: unknown, structure?: Structure | Unset): void {
    customizeTable(this, structure || this.head_structure);
  }

  isCustomizedMinus(key: string): boolean {
    return isOn(own(layoutOf(this.args).minus, key));
  }

  isCustomizedPlus(key: string): boolean {
    return isOn(own(layoutOf(this.args).plus, key));
  }

  isCustomizedPutRemoved(key: string): boolean {
    return isOn(own(layoutOf(this.args).putRemoved, key));
  }
}

function modeOf({ args: { classic, list, card }, isMobile }: Renderer): string {
  const modes = [
    isOn(classic) && 'classic',
    isOn(list) && 'as-list',
    list === 'one-column' && 'as-list one-column',
    isOn(card) && 'as-card',
  ];
  return modes.filter(Boolean).join(' ') || (isMobile ? 'as-lines' : 'as-table');
}
