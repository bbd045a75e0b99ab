import { btn } from '../../../library/ui/elements/button';
import { type Content, div } from '../../../library/ui/elements/element';
import { guardPresses } from '../../../library/ui/guard-presses';
import { modal } from '../../../library/ui/modal';
import { say, sayHits } from '../../../library/ui/say';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { loadedTable } from '../../rows/cached-rows';
import type { RowsAnswer } from '../definition';
import { toExcel } from '../export';
import { showRoles } from '../renderer/roles';
import type { Loader } from '.';
import type { Part } from './refresh';
import { followScrolling, loadIfEndShows } from './scrolling';
import { showSorting } from './sorting';
import type { Unanswered } from './sources';

type Answer = Parameters<RowsAnswer>;
type Done = (() => void) | Unset;
interface Question {
  /** Every row. */
  all?: boolean;
  /** They are only cached, whatever page the table is at. */
  noPage?: boolean;
  /** Rows that are there already, and what has come among them. */
  again?: Part;
}

/** Asks the table's source for the next page, and draws it. */
export function loadPage(paged: Loader, done: Done, all: boolean): void {
  const { args, page, maxPages } = paged;
  // The source first gives the rows of an earlier table, and `page` is theirs already.
  const isResumed = isOn(args.RFT) && isOn(args.try_local);
  if (!isResumed && maxPages !== false && (page > maxPages || maxPages === 0)) return;
  paged.page = isResumed ? page : page + 1;
  showNote(paged);
  markBusy(paged);
  const countThen = paged.rows().length;
  const answered: RowsAnswer = (...answer) => drawPage(paged, answer, countThen, done);
  askSource(paged, { all }, answered, (hasFailed) => stayAt(paged, page, hasFailed));
}

/** Draws nothing. An export table gets all rows, and exports them. */
export function cacheRows(paged: Loader, done: Done, all: boolean): void {
  const isExport = isOn(paged.args.export);
  markBusy(paged);
  askSource(paged, { all: all || isExport, noPage: true }, () => {
    markIdle(paged);
    if (done) done();
    if (!isExport) return;
    modal.closeAll();
    toExcel(paged.table, true);
  });
}

/** Begins a cycle with rows that have come already, and goes on after the pages that they fill. */
export function drawKnown(paged: Loader, answer: Answer, done: Done): void {
  const [rows] = answer;
  if (paged.table.ownTable) paged.table.ownTable[0] = { ...rows };
  paged.page = Math.max(1, Math.floor(Object.keys(rows).length / paged.pageSize));
  drawPage(paged, answer, 0, done);
}

/** Neither callback runs once other rows are meant. */
export function askSource(
  paged: Loader,
  { all, noPage, again }: Question,
  answered: RowsAnswer,
  unanswered?: Unanswered,
): void {
  const { args, cycle, table } = paged;
  const take: RowsAnswer = (...answer) => {
    if (!paged.awaits(cycle, noPage)) return;
    // Some servers tell the columns only with the first rows.
    if (!table.head_final.length) table.removeHeader();
    table.createHeader(args.header || (table.ownTable ?? loadedTable(args.ORM || paged.id))?.[1] || {});
    answered(...answer);
  };
  const giveUp: Unanswered = (hasFailed) => {
    if (!paged.awaits(cycle, noPage)) return;
    markIdle(paged);
    unanswered?.(hasFailed);
  };
  paged.getter((...answer) => table.whenReady(() => take(...answer)), all, noPage, giveUp, again);
}

function drawPage(paged: Loader, answer: Answer, countThen: number, done: Done): void {
  markIdle(paged);
  putRows(paged, answer);
  paged.scrollState = 'ok';
  paged.pending_search = 'finished';
  paged.loadsByItself = paged.rows().length > countThen; // a refresh may have brought the page's rows first
  if (!paged.count) takeCount(paged, answer);
  finish(paged, done);
}

export function putRows(paged: Loader, [rows, , count, order]: Answer): void {
  const { args, page, table } = paged;
  const isFirst = page === 1 || !paged.rows().length;
  guardPresses(table.container[0]);
  table.put(rows, order);
  table.createStatistics(count);
  if (!order?.length && (isFirst || isOn(args.experimental_sort))) table.sort();
  showSorting(paged);
}

/** How many rows there are in all, if the source says so. */
export function takeCount(paged: Loader, [, total]: Answer): void {
  if (!(Number(total ?? Number.NaN) >= 0)) return;
  paged.count = Number(total);
  paged.maxPages = paged.count / paged.pageSize;
}

/** What follows once rows are drawn. */
export function finish(paged: Loader, done?: Done): void {
  showHits(paged);
  tellOwner(paged, done);
  // Its owner may have put it into the page only by now.
  followScrolling(paged);
  loadIfEndShows(paged);
}

/** After a failure the table goes on as if it hadn't asked. */
function stayAt(paged: Loader, page: number, hasFailed: boolean): void {
  const { cycle, table } = paged;
  paged.page = Math.min(paged.page, page);
  paged.scrollState = hasFailed ? 'ok' : 'stopped';
  paged.pending_search = false;
  paged.loadsByItself = false;
  if (!hasFailed) {
    showHits(paged);
    return;
  }
  // The figures are still those of the search and the filters before.
  if (!page) table.statistic_container?.empty();
  const retry = (): void => {
    if (paged.awaits(cycle) && paged.page <= page) paged.manually_get();
  };
  window.addEventListener('online', retry, { once: true });
  // Where all rows fit the window there is nothing to scroll.
  showNote(paged, [label('qable_not_loaded'), btn('button-white', label('try_again'), retry)]);
  say(label('qable_not_loaded'));
}

const MARKED = '.kesto-qable-container, .kesto-qable-reset, .kesto-qable-filter-container';

function markBusy({ table, filter_container }: Loader): void {
  table.container.addClass('loading').attr('aria-busy', 'true');
  filter_container?.addClass('kesto-qable-blocked');
}

/** A search also takes the filters and their reset out of reach. */
export function markSearching({ frame }: Loader): void {
  frame.find(MARKED).addClass('loading');
}

export function markIdle({ frame, table, filter_container }: Loader): void {
  frame.find(MARKED).removeClass('loading');
  table.container.removeAttr('aria-busy');
  filter_container?.removeClass('kesto-qable-blocked');
}

/** Who doesn't see the rows hears what a search or a filter has left of them, but not each time that they come again. */
function showHits(paged: Loader): void {
  const { asked, told } = paged;
  const hits = paged.rows().length;
  showNote(paged, !hits && label('no_results'));
  if (asked !== told && (told || !hits)) sayHits(paged.count || hits);
  paged.told = asked;
}

/** Says below the rows why there are none, or no more. Without words it takes that away. */
export function showNote({ table }: Loader, note?: Content): void {
  table.container.children('.kesto-qable-note').remove();
  if (note) table.container.append(div('kesto-qable-note', div('', note)));
  showRoles(table);
}

/** Each is dropped before it runs, since it may load again. */
function tellOwner(paged: Loader, done: Done): void {
  const { args, customCallback, hasDrawn } = paged;
  const { module } = args;
  const ofModule = module?.callback;
  paged.hasDrawn = true;
  paged.customCallback = undefined;
  if (module && typeof ofModule === 'function') {
    module.callback = () => {};
    ofModule.call(module);
  }
  if (done) done();
  if (customCallback) customCallback(paged);
  if (args.callback && !hasDrawn) args.callback();
}
