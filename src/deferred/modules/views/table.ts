import { getText } from '../../../library/core/get-text';
import { withOwnGlobals } from '../../../library/server/fields';
import { icon } from '../../../library/ui/elements/icon';
import { deepMerge } from '../../../pure/deep-merge';
import { eachListed } from '../../../pure/each-listed';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { hasOwn, own } from '../../../pure/own';
import { context } from '../../expressions/context';
import { joinedColumns } from '../../forms/fields/join/columns';
import type { Form } from '../../forms/form';
import { changesIn } from '../../records/changes';
import { findRow, loadedTable } from '../../rows/cached-rows';
import type { RowButton, TopButton } from '../../tables/definition';
import type { Loader } from '../../tables/loader';
import type { ClickArgs, FlowLink, Id, Instance, View, ViewOptions } from '../definition';
import { groupsOf, someGroupHolds } from '../groups';
import { moduleViewLink } from '../links';
import { getModuleData } from '../loading';
import { actOnRow, shareChange } from '../rows';
import { engine, getView, isPreview } from '../state';
import { workflows } from '../workflows/play';
import { inRun } from '../workflows/run';
import { startWorkflow } from '../workflows/start';
import { noteList } from './all-rows';
import { reportDrawn, rerenderView } from './open';

type Stored = Record<string, any>;

interface TableView extends Instance {
  instanceId: string;
  tableId: string;
  view: View;
  template: View;
}

const SWITCHES = [
  'card_style',
  'search',
  'dateFilter',
  'checkable',
  'excel',
  'print',
  'customizable',
  'itemsPerPage',
  'shrink',
  'no_edit',
];

/** Draws a view as a table whose buttons play workflows. */
export function tableView(
  sourceData: FlowLink | Unset,
  instanceId: string,
  _isKestovaContentManager?: unknown,
  args?: ViewOptions | Unset,
): void {
  const instance = engine.instanceOptions[instanceId];
  const { moduleId, viewId, container } = instance;
  const view = getView(moduleId, viewId) ?? {};
  const template = (view.template && getView(moduleId, view.template)) || {};
  const { workflowId, flowId } = sourceData || ({} as Partial<FlowLink>);
  const tableId = `${moduleViewLink(moduleId, viewId)}${workflowId ? `W${workflowId}` : ''}${flowId ? `F${flowId}` : ''}`;
  const table: TableView = { ...instance, instanceId, tableId, view, template };
  const setting = (name: string): unknown => view[name] ?? template[name];
  const unless = (name: string): false | undefined => (isOn(setting(name)) ? false : undefined);
  const top = recordsOf(table, 'top_buttons', ({ id }) => isOn(own(leftOut(table, 'deletedTopButtons'), id)));
  const topButtons = (areForTicks: boolean) =>
    listed(top.filter(({ checkable }) => isOn(checkable) === areForTicks).map((record) => topButton(table, record)));

  /** The requests for rows tell the servers which flow has opened the view. Another table may have opened since. */
  const tellOpener = (): void => {
    context.RemoveFromGCData('source');
    if (sourceData) context.PushToGCData('source', 'source', sourceData);
  };
  context.SetGCData();
  tellOpener();

  const paged = new vrel.qable.lazy({
    container: container as JQuery,
    id: tableId,
    title: args && isOn(args.hideTitle) ? undefined : clean(vrel.helpers.getText(view.view_name)),
    subtitle: clean(vrel.helpers.getText(view.view_subtitle)),
    small: isOn(view.small),
    ...Object.fromEntries(SWITCHES.map((name) => [name, isOn(setting(name))])),
    pixels: unless('disable_pixels'),
    'overflow-y': unless('disable_overflow_y'),
    'overflow-x': unless('disable_overflow_x'),
    sortings: sortingsOf(setting('sortby')),
    filters: filtersOf(table),
    ...(isPreview() ? { getter: (_page: number, answer: (rows: Stored) => void) => answer({}) } : { RFT: true }),
    autoload_localCache: true,
    autoload_filters_localCache: true,
    buttons_size: Number(setting('buttons_size')) || 2,
    buttons: rowButtons(table),
    top_buttons: topButtons(false),
    checkable_buttons: topButtons(true),
    offlineCapability: kesto_get_offline_capability('cache'),
    onEditCustomCallback: (rowId: Id, values: Stored, form: Form) => saveCell(table, rowId, values, form),
    customCallback: () => reportDrawn(instanceId),
  });
  const { getter } = paged;
  paged.getter = (...question) => {
    tellOpener();
    getter(...question);
  };
  noteList(paged.frame[0], (done) => drawAllPages(paged, done));
}

/** The table may be loading already. After a failure, of which it tells, it stays at the page before. */
function drawAllPages(paged: Loader, done: () => void, before = 0): void {
  const { page, maxPages, loadsByItself, hasLeft, table } = paged;
  const goOn = (from: number): void => void setTimeout(() => drawAllPages(paged, done, from), 100);
  const isLast = maxPages === false ? !loadsByItself : page >= maxPages;
  if (!hasLeft && table.container.is('[aria-busy="true"]')) {
    goOn(before);
    return;
  }
  if (before) loader.stop(); // an answer spares the sign of a form above the table
  // When the view was drawn anew, its next table has the rows.
  if (hasLeft || (isLast && page > before)) done();
  else if (page > before) {
    loader.start();
    paged.scrollState = 'stopped'; // or it would load the same page by itself
    paged.manually_get();
    goOn(page);
  }
}

/** Copies of the template's records, save those that the view leaves out, and then of the view's own. */
function recordsOf({ view, template }: TableView, list: string, isLeftOut: (record: Stored) => unknown): Stored[] {
  const of = (owner: View): Stored[] =>
    eachListed<Stored, Stored>(parseJson(owner[list]), `the ${list} of a view`, (record) => deepMerge({}, record));
  return [...of(template).filter((record) => !isLeftOut(record)), ...of(view)];
}

/** Servers may write it as text, as they do the lists. */
const leftOut = ({ view }: TableView, kind: string): Stored | undefined => parseJson(view.templateOpts)[kind];

const listed = <Item>(items: Item[]): Item[] | undefined => (items.length ? items : undefined);

function play({ instanceId }: TableView, { workflow }: Stored, clickArgs: ClickArgs): void {
  if (workflow?.workflowId) startWorkflow(instanceId, workflow, clickArgs);
}

/** A button for ticked rows gets their ids in place of its element. */
function topButton(table: TableView, record: Stored): TopButton {
  const title = [record.icon && icon(record.icon), vrel.helpers.getText(record.title)].filter(Boolean).join(' ');
  const click = (el: unknown, event: unknown): void => {
    // Servers would take the row that was clicked before for the one that is meant.
    if (isOn(record.checkable)) context.RemoveFromGCData(table.viewId, 'DataSources');
    play(table, record, { el, event });
  };
  return { ...record, title, click };
}

function sortingsOf(sortby: unknown): Record<string, string> | undefined {
  const directions = isOn(sortby) ? ['DESC', 'ASC'] : Number(sortby) === 2 && ['ASC', 'DESC'];
  if (!directions) return undefined;
  return Object.fromEntries(directions.map((direction) => [`created_date.${direction}`, `sort.entry.${direction}`]));
}

function filtersOf(table: TableView): Record<string, any> | undefined {
  const records = recordsOf(table, 'filters', ({ key }) => own(leftOut(table, 'deletedViewFilters'), key));
  return listed(records) && Object.fromEntries(records.map((record) => [record.key, filterField(record)]));
}

function filterField({
  localCache_filters: _filters,
  show_helper: _shown,
  helper: _helper,
  ...record
}: Stored): Stored {
  const kinds: Record<string, Stored> = {
    list: { type: 'select' },
    boolean: { type: 'select', values: { 1: label('yes'), 0: label('no') } },
    join: { type: 'localCache', localCache: record.join_to, localCache_out: joinedColumns(record)[0] ?? '{key}' },
  };
  return {
    ...record,
    required: false,
    label: getText(record.label) ? record.label : record.name,
    formWidth: record.formWidth || '120px',
    ...own(kinds, record.type),
  };
}

function rowButtons(table: TableView): Record<string, RowButton> {
  const deleted = leftOut(table, 'deletedRowButtons');
  const records = recordsOf(table, 'row_buttons', ({ id }) => isOn(own(deleted, id)));
  return Object.fromEntries(records.map((record, place) => [record.id ?? `no-id-${place}`, rowButton(table, record)]));
}

function rowButton(table: TableView, record: Stored): RowButton {
  const { tableId } = table;
  const fits = (_id: string, row?: Stored): boolean =>
    someGroupHolds(record.button_condition, (key, { comparison }) => [row ? own(row, key) : false, comparison]);
  return {
    ...record,
    label: record.title,
    condition: groupsOf(record.button_condition).length ? fits : undefined,
    condition_columns: groupsOf(record.button_condition).flatMap((group) => group.map(([column]) => column)),
    click(editId, _row, el, redraw, _values, event) {
      if (!record.workflow) return;
      actOn(table, editId, loadedTable(tableId)?.[5]);
      play(table, record, { editId, el, event, updateLocalCache: tableId, callback: () => redraw() });
    },
  };
}

function actOn({ tableId, viewId, moduleId }: TableView, rowId: Id, columns?: string[]): void {
  const row = findRow(tableId, rowId) ?? {};
  const keys = columns?.length ? columns : Object.keys(loadedTable(tableId)?.[1] ?? {});
  actOnRow(viewId, { ...Object.fromEntries(keys.map((key) => [key, own(row, key)])), id: rowId, $moduleId: moduleId });
}

function saveCell(table: TableView, rowId: Id, values: Stored, form: Form): void {
  const { instanceId, tableId, moduleId } = table;
  const close = (): void => {
    loader.stop();
    form.close();
  };
  // What nobody has touched here may be older than what the others see.
  const changed = Object.keys(changesIn(form, tableId, rowId, values));
  const before = { ...findRow(tableId, rowId) };
  const saved = (reply: Stored): void => {
    close();
    const row = findRow(tableId, rowId) ?? {};
    // With a join go the copies of its row that it shows, and nothing else that has changed meanwhile.
    const columns = loadedTable(tableId)?.[1] ?? {};
    const hasJoin = changed.some((key) => own(columns, key)?.type === 'join');
    const isCopy = (key: string): boolean => hasJoin && row[key] !== before[key] && !hasOwn(columns, key);
    const shared = [...changed, ...Object.keys(row).filter(isCopy)];
    const data = Object.fromEntries(shared.map((key) => [key, own(row, key) ?? '']));
    if (changed.length) shareChange({ entity: tableId, moduleId, id: rowId, data });
    rerenderView(instanceId, true);
    for (const { moduleId: named, workflowId, flowId } of Object.values<FlowLink>(reply.next_flows || [])) {
      const inModule = named || moduleId;
      getModuleData(inModule, '', () => workflows.play_flow(instanceId, inModule, workflowId, flowId));
    }
  };
  loader.start();
  actOn(table, rowId);
  inRun(instanceId, () =>
    vrel.content.set(tableId, true, rowId, values, withOwnGlobals(saved), {
      f: form,
      use_v4: true,
      offlineCapability: kesto_get_offline_capability('cache'),
      offlineCallback: close,
    }),
  );
}
