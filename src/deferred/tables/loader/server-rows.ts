import { please_wait } from '../../../library/ui/modal/templates/waiting';
import { popup } from '../../../library/ui/popup';
import { EVERY_ROW } from '../../../pure/every-row';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { closeWaitModals } from '../../../pure/wait-modals';
import type { FailedRequest } from '../../../types/request';
import { withInner } from '../../forms/inner-columns';
import { type CachedTable, emptyTable, followRecords, holdTable, takeRows } from '../../rows/cached-rows';
import { getElementType } from '../../rows/element-type';
import { askForRows, fetchReferences, missingReferences, type RowsQuestion, saves } from '../../rows/request';
import { whenRemoved } from '../../ui/when-removed';
import type { RowsAnswer, Structure, TableDefinition } from '../definition';
import type { Loader } from '.';
import type { Part } from './refresh';
import { forgetRefused, tellRefused } from './refused';
import type { Unanswered } from './sources';

const HIGH_WINDOW = 1400;

/** With `try_local` a table begins with the rows that the last one had loaded, and goes on after its page. */
export function resumeFrom(paged: Loader, earlier: Loader | undefined): void {
  const { args, table } = paged;
  if (!isOn(args.try_local)) return;
  const kept = earlier?.table.ownTable;
  // A page that it was still waiting for has to be asked for again.
  const page = kept ? Math.min(earlier.page, Math.ceil(Object.keys(kept[0]).length / earlier.pageSize)) : 0;
  args.try_local = page > 0;
  if (!kept || !page) return;
  Object.assign(paged, { page, pageSize: earlier.pageSize, count: earlier.count, maxPages: earlier.maxPages });
  paged.set_sort(earlier.sort_by, earlier.sort_type);
  table.ownTable = Object.assign([...kept], [{ ...kept[0] }]) as CachedTable;
}

/** Two tables of one name may stand at once, so each has rows of its own. */
export function holdRows({ id, table, frame }: Loader): void {
  table.ownTable ??= emptyTable();
  whenRemoved(frame, holdTable(id, table.ownTable));
  const records = getElementType(table.ORM || id);
  if (records !== id) whenRemoved(frame, followRecords(records, table.ownTable));
}

export function askServer(
  paged: Loader,
  answer: RowsAnswer,
  all = false,
  noPage = false,
  unanswered?: Unanswered,
  again?: Part,
): void {
  const { args, id, cycle } = paged;
  const kept = paged.table.ownTable as CachedTable;
  if (isOn(args.try_local)) {
    args.try_local = false;
    answer(kept[0]);
    return;
  }
  const wantsAll = all || paged.getAll;
  if (isOn(args.export)) please_wait(label('qable_exporting'));
  if (paged.page === 1 && paged.count === false && !noPage) fixPageSize(paged);

  const question: RowsQuestion = {
    table: id,
    query: queryOf(paged, wantsAll, noPage ? 1 : (again?.p ?? paged.page)),
    fields: {
      I: paged.pageSize,
      no_results: isOn(args.RFT_no_results) ? 1 : '',
      ...args.endpointData,
      ...(again && { I: again.I }),
    },
    endpoint: args.endpoint,
    main: mainServers(args),
    isQuiet: !!again,
    answered,
    failed,
  };
  let savesBefore = saves.count;
  askForRows(question);

  function answered(sent: CachedTable | undefined, count: Record<string, any> | undefined): void {
    if (noPage || !isFormBusy(paged)) loader.stop();
    if (!paged.awaits(cycle, noPage)) return;
    // An answer that was overtaken would bring back what is done.
    if (again && again.refresh < paged.refreshed) return;
    // These rows may lack what was saved meanwhile, and would take it off the screen.
    if (savesBefore !== saves.count) {
      savesBefore = saves.count;
      askForRows(question);
      return;
    }
    if (!sent) {
      failed();
      if (!again) popup.unknown_error();
      return;
    }
    if (again) paged.refreshed = again.refresh;
    forgetRefused(paged);
    // The first reply of a cycle brings the structure and all else; later ones only add rows, and what it has lacked.
    if (!Object.keys(kept[0]).length) kept.splice(1, kept.length, ...sent.slice(1));
    else if (wantsAll) kept[4] = sent[4];
    if (!Object.keys(kept[1] || {}).length) kept[1] = sent[1] || {};
    const rows = takeRows(id, kept, sent[0]);

    const changesFilters = lackingReferences(args, {}).length > 0;
    fetchReferences(lackingReferences(args, kept[1]), () => {
      if (changesFilters && paged.awaits(cycle)) paged.createFilters();
      answer(rows, count?.result, count, sent[4]);
    });
  }

  function failed(failure?: FailedRequest): void {
    if (isOn(args.export)) closeWaitModals();
    // A refresh fails without a word, but nobody should trust rows that they may not see any more.
    if (again && failure?.status === 403 && paged.awaits(cycle)) tellRefused(paged, failure);
    unanswered?.(true);
  }
}

/** A form in a dialog above the table may be saving, and by its sign others see that it is. */
const isFormBusy = ({ frame }: Loader): boolean =>
  $('.vrelModal[data-loader="1"]').not(frame.parents()).is(':has(.vrel-form-main-container)');

function fixPageSize(paged: Loader): void {
  const { forceItemsPerPage, endpointData } = paged.args;
  if (paged.itemsPerPage === 20 && window.innerHeight >= HIGH_WINDOW) {
    paged.set_itemsPerPage(50);
    paged.frame.find('select[name="items"]').val(50);
  }
  if (forceItemsPerPage) paged.set_itemsPerPage(forceItemsPerPage);
  paged.pageSize = Number(endpointData?.I) || paged.itemsPerPage;
}

/** The first store is the one that sees all. */
export function filterByStore({ store_filter }: TableDefinition): Record<string, unknown> {
  const store = globalThis.$active_cms_store;
  return store_filter && !isUnset(store) && !isOn(store) ? { [`${store_filter}.cms_stores_id`]: store } : {};
}

function queryOf(paged: Loader, wantsAll: boolean, page: number): object {
  const { args, sort_by, sort_type, search, filters, date } = paged;
  Object.assign(filters, filterByStore(args)); // another store may have been chosen since the last cycle began
  return {
    sb: sort_by,
    st: sort_type,
    p: page,
    search,
    filters,
    date,
    ...(wantsAll && { all: EVERY_ROW }),
  };
}

function mainServers({ use_v4, api_v4, offlineCapability, id }: TableDefinition): RowsQuestion['main'] {
  if (!isOn(use_v4) && !isOn(api_v4)) return false;
  return { retries: 3, offline: { method: offlineCapability && kesto_get_offline_capability('cache'), group: id } };
}

/** The tables that a definition wants to have cached for its columns and filters, and that aren't. */
export function lackingReferences(args: TableDefinition, structure: Structure): string[] {
  return missingReferences(
    isOn(args.autoload_localCache) && { ...Object.values(structure).flatMap(withInner) },
    isOn(args.autoload_filters_localCache) && args.filters,
  );
}
