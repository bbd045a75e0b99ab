import { div } from '../../../library/ui/elements/element';
import { guardPresses } from '../../../library/ui/guard-presses';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { withId } from '../../../pure/selectors';
import { fetchReferences } from '../../rows/request';
import { keepPlace } from '../../ui/keep-place';
import { whenRemoved } from '../../ui/when-removed';
import type { RowId, RowsAnswer, TableDefinition } from '../definition';
import { drawFilterBar } from '../filters/bar';
import { addModuleButton, addModuleFilters } from '../filters/module-filters';
import { offerReset } from '../filters/reset';
import { type DateRange, startFilters } from '../filters/values';
import { Renderer } from '../renderer';
import { fitWidth } from '../renderer/fit-width';
import { untickAll } from '../renderer/ticks';
import { addButtons, addTitles } from './heading';
import { cacheRows, drawKnown, loadPage, markIdle, showNote } from './load';
import { refresh } from './refresh';
import { earlierLoader, register } from './registry';
import { followScrolling, loadIfEndShows, pageArea } from './scrolling';
import { addSearchRow } from './search-row';
import { filterByStore, holdRows, lackingReferences, resumeFrom } from './server-rows';
import { sortOnClick } from './sorting';
import { type RowsSource, rowsSource } from './sources';

/** Below this, a table that scrolled by itself would show hardly a row. */
const LOW_WINDOW = 667;

const HIDDEN_WITH_TABLE =
  '.kesto-qable-statistics, .kesto-qable-filter-container, .kesto-qable-reset, .kesto-qable-container';

/**
 * A table that gets its rows page by page, with the controls above it. Whatever changes which rows are meant, or their
 * order, starts a new cycle: `reset`, then page 1.
 */
export class Loader {
  args: TableDefinition;
  id: string;
  /** Holds all that is drawn, so that it can be laid out whatever else its owner's container holds. */
  frame: JQuery = div('kesto-qable-frame');
  table: Renderer;
  getter: RowsSource;
  customCallback: TableDefinition['customCallback'];

  // Which rows are meant
  search = '';
  sort_by = '';
  sort_type = '';
  filters: Record<string, any> = {};
  date: DateRange = {};
  /** What the buttons of pickers show of their rows, as markup. */
  qable_in_qable_filters: Record<string, string> = {};
  /** The search, filters and dates of this cycle. */
  asked = '';
  /** For which of these the number of rows was told. */
  told = '';
  having_module_filters = false;
  filter_container: JQuery | null = null;

  // How far it has come
  /** An answer to a question of an earlier cycle is dropped. */
  cycle = 0;
  page = 0;
  itemsPerPage = 20;
  /** The size of this cycle's pages: with another one they wouldn't fit together. */
  pageSize = 20;
  count: number | false = false;
  maxPages: number | false = false;
  getAll: boolean;
  scrollState: 'ok' | 'stopped' = 'ok';
  /** Off after a failure and after a page without new rows: then only scrolling asks again. */
  loadsByItself = false;
  /** Where on the screen the last row was when somebody last scrolled. */
  scrolledTo = Infinity;
  pending_search: boolean | 'finished' = false;
  refreshes = 0;
  /** The number of the newest refresh that has brought rows. */
  refreshed = 0;
  hasDrawn = false;
  hasLeft = false;
  stopLoading?: boolean;
  lastScrollPos?: number;
  /** Gives the keyboard its place back. It waits for rows, also while one cycle follows on another. */
  private goOn?: () => void;

  constructor(definition: TableDefinition) {
    // A copy: owners use theirs for the next table too.
    const args = { ...definition };
    const container = $(args.container);
    this.args = args;
    this.id = args.id;
    this.getAll = args.getAll === true;
    this.getter = rowsSource(this);
    if (args.customCallback) this.customCallback = args.customCallback;
    if (container.closest('.vrelModal').length || window.innerHeight < LOW_WINDOW) args['overflow-y'] = false;
    const earlier = earlierLoader(this);

    this.frame.appendTo(container);
    this.table = rendererFor(this);
    this.table.reload = () => this.rerender();
    // So that the user's layout is asked for beside the rows, and not after them.
    this.table.whenReady(() => {});
    if (args.sort_by) this.set_sort(args.sort_by, args.sort_type || '');
    if (isOn(args.RFT)) addModuleFilters(this);
    startFilters(this, earlier);
    this.createFilters();
    addModuleButton(this);
    addButtons(this);
    addSearchRow(this, earlier);
    addTitles(this);
    sortOnClick(this);
    followScrolling(this);

    this.reset();
    if (isOn(args.RFT)) {
      resumeFrom(this, earlier);
      holdRows(this);
    }
    whenRemoved(this.frame, () => {
      this.hasLeft = true;
    });
    // Before the first load: rows of the device come at once, and their callbacks look for the table.
    register(this);
    if (!isOn(args.search_required) || this.search) this.manually_get();
  }

  /** Calls back once the tables that its columns and filters name are cached, or can't be had. */
  ready = (callback: () => void): void => {
    const names = lackingReferences(this.args, this.table.head_structure);
    fetchReferences(names, callback, { offline: { method: this.args.offlineCapability } });
  };

  /** Takes "<column>.ASC" or "<column>.DESC", and loads nothing. */
  set_sort = (text: string, direction?: string): void => {
    const [column, way = ''] = direction === undefined ? text.split('.') : [text, direction];
    for (const holder of [this, this.table]) Object.assign(holder, { sort_by: column, sort_type: way });
  };

  set_itemsPerPage = (size: number | string): void => {
    this.itemsPerPage = Number(size);
    this.table.itemsPerPage = this.itemsPerPage;
  };

  /** Runs after each change of the filters, for owners who keep them in the page's address. */
  changeUrlHash = (): void => {};

  createFilters = (): void => drawFilterBar(this);

  /** Drops the rows, and all answers that are still on their way. */
  reset = (): void => {
    offerReset(this);
    Object.assign(this.filters, ...(this.args.required_filters || []), filterByStore(this.args));
    // The rows of an earlier table only fit the first cycle.
    if (this.cycle++ && this.args.try_local) this.args.try_local = false;
    const asked = JSON.stringify([this.search, this.filters, this.date]);
    if (asked !== this.asked) untickAll(this.table); // it meant all of others
    this.asked = asked;
    this.page = 0;
    this.count = false;
    this.maxPages = false;
    this.scrollState = 'stopped';
    if (this.pending_search === true) this.pending_search = false;
    markIdle(this);
    showNote(this);
    if (this.table.ownTable) this.table.ownTable[0] = {};
    this.remove(this.rows());
  };

  /** Whether an answer to a question of that cycle still counts. Rows that aren't drawn need no place on the page. */
  awaits = (cycle: number, noPage = false): boolean => this.cycle === cycle && (!this.hasLeft || noPage);

  rerender = (): void => this.startAnew();

  /** With an answer that has come already the table is at no time empty. */
  startAnew = (answer?: Parameters<RowsAnswer>): void => {
    this.goOn ??= keepPlace(this.frame);
    this.reset();
    const done = (): void => {
      this.goOn?.();
      this.goOn = undefined;
    };
    if (answer) drawKnown(this, answer, done);
    else this.manually_get(done);
  };

  /** Brings new rows, and what has changed in those that are there, without a sign. */
  refresh = (): void => refresh(this);

  /** As `refresh`. If the rows are free when the new ones come, those that aren't among them any more go too. */
  renew = (isFree: () => unknown): void => refresh(this, isFree);

  /** With `noPage` the rows are only cached, and not drawn. */
  manually_get = (done?: (() => void) | Unset, all?: unknown, noPage?: unknown): void => {
    const load = isOn(noPage) || isOn(this.args.export) ? cacheRows : loadPage;
    load(this, done, isOn(all));
  };

  rows = (): JQuery => this.table.container.children('.kesto-qable-row');

  /** Takes a row off the screen. It stays cached and counted. */
  deleteRow = (id: RowId): void => this.remove(this.rows().filter(withId(id)));

  /** Also takes whatever else carries the id in the owner's container. */
  removeRow = (id: RowId): void => this.remove($(this.args.container).find(withId(id)));

  private remove(elements: JQuery): void {
    guardPresses(this.table.container[0]);
    elements.remove();
    this.table.checkable_check();
  }

  /** Pauses the table while its owner shows something else. Titles and buttons stay. */
  hide = (): void => {
    this.lastScrollPos = pageArea(this).scrollTop;
    this.stopLoading = true;
    this.frame.find(HIDDEN_WITH_TABLE).addClass('displayNone');
  };

  show = (): void => {
    this.frame.find(HIDDEN_WITH_TABLE).removeClass('displayNone');
    this.stopLoading = false;
    fitWidth(this.table);
    if (this.lastScrollPos !== undefined) pageArea(this).scrollTop = this.lastScrollPos;
    loadIfEndShows(this);
  };
}

function rendererFor(paged: Loader): Renderer {
  const { args, id, frame } = paged;
  const { small, can_exceed, no_edit, card_style, onEdit, print, excel, search_required } = args;
  const table = new Renderer(
    frame,
    small,
    can_exceed,
    no_edit,
    card_style,
    onEdit,
    print,
    excel,
    search_required,
    args,
  );
  table.loader = paged;
  if (args.ORM || isOn(args.RFT)) table.ORM = args.ORM || id;
  if (Object.keys(args.buttons || {}).length) table.setButtons(args.buttons ?? {});
  if (args.buttons_size || args.buttons_size === 0) table.buttons_size = args.buttons_size;
  table.checkable = isOn(args.checkable);
  table.no_statistics = isOn(args.no_statistics);
  table.disable_columns = args.disable_columns || [];
  table.tip = args.tip || null;
  table.every_row = args.every_row || false;
  table.container.attr('data-id', id);
  if (isOn(args.export)) table.container.css('display', 'none');
  return table;
}
