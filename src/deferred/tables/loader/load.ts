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
import { followScrolling, keepView, loadIfEndShows } from './scrolling';
import { showSorting } from './sorting';

interface Wish {
  done?: (() => void) | Unset;
  /** Asks the server for every row. */
  all?: boolean;
  /** Only fills the cache, whatever page the table is at. */
  noPage?: boolean;
  /** Asks for rows that are there already, and for what has come among them. */
  again?: Part;
  /** Without busy marks. */
  silent?: boolean;
  /** Whether rows that have come again may take the place of all others. */
  isFree?: (() => unknown) | undefined;
  /** The page, if it is there already. */
  answer?: Parameters<RowsAnswer> | undefined;
}

/** Asks the table's source for the next page, and draws it. */
export function loadPage(paged: Loader, wish: Wish = {}): void {
  const { args, cycle } = paged;
  const isExport = isOn(args.export);
  const [all, noPage] = [isExport || !!wish.all, isExport || !!wish.noPage];
  const isResumed = isOn(args.RFT) && isOn(args.try_local);
  const again = paged.page ? wish.again : undefined;
  const advances = !noPage && !isResumed && !again;
  const page = paged.page + Number(advances);
  if (advances && paged.maxPages !== false && (page - 1 > paged.maxPages || paged.maxPages === 0)) return;

  paged.page = page;
  if (advances) showNote(paged);
  if (!wish.silent) markBusy(paged);
  const countThen = paged.rows().length;
  const answer: RowsAnswer = (...given) => paged.table.whenReady(() => answered(...given));
  if (wish.answer) answer(...wish.answer);
  else paged.getter(answer, all, noPage, unanswered, again);

  function answered(...[rows, total, count, order]: Parameters<RowsAnswer>): void {
    if (!paged.awaits(cycle, noPage)) return;
    const { table } = paged;
    // Some servers tell the columns only with the first rows.
    if (!table.head_final.length) table.removeHeader();
    table.createHeader(args.header || (table.ownTable ?? loadedTable(args.ORM || paged.id))?.[1] || {});
    if (!again) markIdle(paged);
    if (noPage) {
      if (wish.done) wish.done();
      if (isExport) openExport(paged);
      return;
    }

    const isKnown = (id: string): boolean => !!table.drawn.get(id);
    const isNewest = again?.refresh === paged.refreshes;
    // So much may have come that what is on the screen doesn't follow on it.
    const isAnew = (): unknown => (isNewest && wish.isFree?.()) || !Object.keys(rows).some(isKnown);
    if (isOn(args.RFT) && again?.p === 1 && paged.rows().length && isAnew()) {
      paged.startAnew([rows, total, count, order]);
      if (!isNewest) paged.refresh(); // the newer answers are of the cycle before
      return;
    }
    guardPresses(table.container[0]);
    if (again) keepView(paged, () => table.put(rows, order));
    else table.put(rows, order);
    table.createStatistics(count);
    if (!order?.length && (page === 1 || isResumed || isOn(args.experimental_sort))) table.sort();
    showSorting(paged);

    // It holds all the pages that were there.
    if (wish.answer) paged.page = Math.max(1, Math.floor(Object.keys(rows).length / paged.pageSize));
    if (!again) {
      paged.scrollState = 'ok';
      paged.pending_search = 'finished';
      paged.loadsByItself = paged.rows().length > countThen; // a refresh may have brought the page's rows first
    }
    if ((!paged.count || again) && Number(total ?? Number.NaN) >= 0) {
      paged.count = Number(total);
      paged.maxPages = paged.count / paged.pageSize;
    }
    showHits(paged);
    tellOwner(paged, wish.done);
    // Its owner may have put it into the page only by now.
    followScrolling(paged);
    loadIfEndShows(paged);
  }

  /** After a failure the table goes on as if it hadn't asked. */
  function unanswered(hasFailed: boolean): void {
    if (!paged.awaits(cycle, noPage)) return;
    markIdle(paged);
    if (!advances) return;
    paged.page = Math.min(paged.page, page - 1);
    paged.scrollState = hasFailed ? 'ok' : 'stopped';
    paged.pending_search = false;
    paged.loadsByItself = false;
    // The figures are still those of the search and the filters before.
    if (hasFailed && page === 1) paged.table.statistic_container?.empty();
    const retry = (): void => {
      if (paged.awaits(cycle) && paged.page < page) loadPage(paged);
    };
    if (hasFailed) window.addEventListener('online', retry, { once: true });
    if (!hasFailed) {
      showHits(paged);
      return;
    }
    // Where all rows fit the window there is nothing to scroll.
    showNote(paged, [label('qable_not_loaded'), btn('button-white', label('try_again'), retry)]);
    say(label('qable_not_loaded'));
  }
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

function openExport({ table }: Loader): void {
  modal.closeAll();
  toExcel(table, true);
}

/** Each is dropped before it runs, since it may load again. */
function tellOwner(paged: Loader, done: Wish['done']): void {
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
