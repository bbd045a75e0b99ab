import { dialogWish } from '../../library/core/dialog-wish';
import { getText } from '../../library/core/get-text';
import { btn } from '../../library/ui/elements/button';
import type { Content } from '../../library/ui/elements/element';
import { lost_connection, unknown_error } from '../../library/ui/modal/templates/errors';
import { deepMerge } from '../../pure/deep-merge';
import { isOn } from '../../pure/flag';
import { labelHtml } from '../../pure/label-html';
import type { Unset } from '../../pure/nothing';
import { registered } from '../../pure/registry';
import { guarded } from '../../pure/run-all';
import { withData } from '../../pure/selectors';
import { closeWaitModals } from '../../pure/wait-modals';
import { BLOCK, withKey } from '../forms/blocks';
import type { Column, Columns, Group, Values } from '../forms/definition';
import { Form } from '../forms/form';
import { withInner } from '../forms/inner-columns';
import { askServers, type Road } from '../rows/ask-servers';
import { findRow } from '../rows/cached-rows';
import { getElementType } from '../rows/element-type';
import { askForTables, missingReferences } from '../rows/request';
import { adaptColumns, adaptGroups, adaptOptions, type WantedColumns } from './adapt';
import { noteOpened } from './changes';
import { holds, runFormCode } from './hooks';
import { type ServerForm, storedForm } from './stored-forms';
import type { WriteOptions } from './write';

/** They are also the options of the form, of its dialog and of its write. */
export interface OpenOptions extends WriteOptions {
  /** Laid over the stored record, or what a new one starts with. */
  editData?: Values | Unset;
  beforeCreate?: ((definition: ServerForm, data: Values | '') => Values | '') | Unset;
  /** By column, or by "column:inner column". */
  form_settings?: Record<string, Column> | Unset;
  /** The form stands in there, in place of a dialog. */
  container?: JQuery | HTMLElement | Unset;
  /** It saves by itself, so others may open meanwhile. */
  isUnseen?: boolean;
  /** Gets the values in place of the server. */
  customCallback?: ((values: Values, form: Form, actionType?: string | null) => void) | Unset;
}

type Saved = ((reply: any, values?: any) => void) | Unset;

/** Saves values as the form's own button does. */
export type Finish = (values: Values, callback?: Saved, actionType?: string | null) => void;

interface Opening {
  name: string;
  isEdit: boolean;
  id: any;
  title: Content;
  only: WantedColumns;
  onCreate: ((form: Form, finish: Finish) => void) | Unset;
  onSave: Saved;
  options: OpenOptions;
}

/** What a form is made of, under the names by which plug-ins replace it. */
interface Parts {
  cols: Columns;
  args: OpenOptions;
  formEditData: Values | '';
  groups: Record<string, Group>;
}

/** The dialogs that wait for the servers: a second click opens no second one. */
const awaited = new Set<string>();

/** Opens a form that the servers define, for a new record or a stored one, and saves it. */
export function openRecordForm(
  name: string,
  isEdit?: unknown,
  id?: unknown,
  title?: Content,
  only?: WantedColumns,
  onCreate?: Opening['onCreate'],
  onSave?: Saved,
  args?: OpenOptions | Unset,
): void {
  // A copy: callers use theirs for the next opening too.
  const options: OpenOptions = { ...args };
  // No row shows a new record early, and after a failure only its form still has it.
  if (isOn(options.simulate_save) && isOn(isEdit)) options.simulate_saving = true;
  const opening: Opening = { name, isEdit: isOn(isEdit), id, title, only, onCreate, onSave, options };
  const isDialog = !isOn(options.load_form_only) && !placeOf(options);
  const key = isDialog ? JSON.stringify([name, id, only]) : '';
  const isWanted = key && !options.isUnseen ? dialogWish.make(key) : () => true;
  if (key && awaited.has(key)) return;

  if (storedForm(name) && !isOn(options.reloadORM)) withDefinition();
  else askServers('ORM/Forms/Get', { t: name }, takeDefinition, startWaiting());

  function takeDefinition(reply: any): void {
    stopWaiting();
    if (isOn(reply?.not_exists) || !reply?.struct) {
      unknown_error();
      return;
    }
    localForms[name] = { opts: reply.opts || {}, struct: reply.struct, ...(reply.groups && { groups: reply.groups }) };
    withDefinition();
  }

  function withDefinition(): void {
    if (isOn(options.load_form_only)) {
      if (options.callback) options.callback();
      return;
    }
    const columns = Object.values<Column>(storedForm(name)?.struct ?? {});
    const missingIn = (all: Column[]): string[] => (isOn(options.autoload_localCache) ? missingReferences(all) : []);
    const [needed, lookups] = [missingIn(columns), missingIn(columns.flatMap(withInner))];
    const withLookups = (): void => {
      stopWaiting();
      show();
    };
    if (!lookups.length) {
      show();
      return;
    }
    const road = startWaiting();
    const withNeeded = (): void => (needed.length ? askForTables(needed, withLookups, road) : withLookups());
    // Inside a value, what is stored stays also without its choices.
    const hasOthers = needed.length < lookups.length;
    askForTables(lookups, withLookups, hasOthers ? { ...road, isQuiet: true, failed: withNeeded } : road);
  }

  function show(): void {
    if (isWanted()) build(opening);
  }

  /** After a failure no form opens: without its choices it would save the record without them. */
  function startWaiting(): Road {
    awaited.add(key);
    loader.start();
    const method = options.offlineCapability ? 'cache' : undefined;
    return {
      main: isOn(options.use_v4) && { offline: { method }, notice: lost_connection },
      failed() {
        stopWaiting();
        closeWaitModals();
      },
    };
  }

  function stopWaiting(): void {
    awaited.delete(key);
    loader.stop();
  }
}

const placeOf = (options: OpenOptions): JQuery | HTMLElement | Unset =>
  options.container || options.appendFormToContainer;

function build(opening: Opening): void {
  const { name, isEdit, id, onCreate, onSave } = opening;
  const definition: ServerForm = deepMerge({ struct: {}, opts: {} }, storedForm(name));
  const { opts } = definition;
  const { cols, args, formEditData, groups } = askPlugins(opening, definition, partsOf(opening, definition));
  const title = opening.title || getText(opts.title, true) || labelHtml(`add_new_${name}`);

  const finish: Finish = (values, callback, actionType) => {
    for (const [key, column] of Object.entries<Column>(opts.attach?.cols || {}))
      if (!isOn(column?.pass_to_backend)) delete values[key];
    args.f = form;
    if (args.customCallback) {
      args.customCallback(values, form, actionType);
      return;
    }
    if (!isOn(args.simulate_saving)) loader.start();
    const saved = (reply: unknown): void => {
      if (onSave) onSave(reply, values);
      if (callback) callback(reply, values);
    };
    vrel.content.set(name, isEdit, id, values, saved, args);
  };
  // Its dialog puts the form's own list in their place.
  const givenButtons = Object.values<JQuery>(args.top_buttons || {});
  const form: Form = new Form(
    title,
    cols,
    formEditData,
    groups,
    (values, type) => finish(values, '', type),
    isEdit,
    args,
  );
  if (isEdit) noteOpened(form, name, id, findRow(getElementType(name), id) ?? {});
  const named = { form, name, isEdit, edit_id: id, args };

  const face = opts.custom_button;
  if (face) form.recreate_create_btn(face.color || form.face.colour, face.icon, getText(face.title, true));
  if (!isOn(args.no_top_buttons))
    form.top_buttons.push(...(Object.keys(opts.top_buttons || {}).length ? topButtons(opts, named, id) : givenButtons));
  form.onDelete = () => deleteRecord(opening, form, args);

  const place = placeOf(args);
  if (place) form.save_container.appendTo(place);
  else form.show({ 'data-orm-form': name, 'data-orm-id': id || undefined });

  for (const code of [isEdit ? opts.onCreateOnEdit : opts.onCreateOnInsert, opts.onCreate])
    runFormCode(code, named, id);
  if (onCreate) onCreate(form, finish);
}

function partsOf({ name, isEdit, id, only, options }: Opening, definition: ServerForm): Parts {
  const { editData, beforeCreate } = options;
  const data = isEdit ? { ...deepMerge({}, findRow(getElementType(name), id)), ...editData } : editData || '';
  const formEditData = (beforeCreate && guarded(() => beforeCreate(definition, data))) || data;
  Object.assign(options, { edit_id: id, orm_name: name }, adaptOptions(definition, options, isEdit, only));
  return {
    formEditData,
    args: options,
    cols: adaptColumns(definition, options, only),
    groups: adaptGroups(definition),
  };
}

/** The others build on what this one does. */
const FIRST_HOOK = 'store_meta_changer';

function askPlugins({ name, isEdit, id, only }: Opening, definition: ServerForm, parts: Parts): Parts {
  const hooks = registered('$KESTO_REGISTER_FUNCTION', `core-orm-before-${getElementType(name)}`) ?? {};
  for (const key of new Set([FIRST_HOOK, ...Object.keys(hooks)])) {
    const { formEditData, cols, args } = parts;
    const changed = guarded(() => hooks[key]?.fn(definition, name, isEdit, id, formEditData, cols, args, only));
    for (const part of Object.keys(parts) as (keyof Parts)[]) parts[part] = changed?.[part] || parts[part];
  }
  return parts;
}

function topButtons({ top_buttons }: ServerForm['opts'], named: Record<string, unknown>, id: unknown): JQuery[] {
  return Object.values<any>(top_buttons)
    .filter((entry) => entry && holds(entry.condition, named, id))
    .map((entry) => btn(entry.class, getText(entry.label, true), () => void runFormCode(entry.click, named, id)));
}

function deleteRecord({ name, isEdit, id, onSave }: Opening, form: Form, args: OpenOptions): void {
  if (args.overrideOnDelete) args.overrideOnDelete();
  else if (args.customCallback) args.customCallback({ deleted: 1 }, form);
  else {
    loader.start();
    args.f = form;
    if (args.beforeDelete) guarded(args.beforeDelete);
    vrel.content.set(name, isEdit, id, { deleted: 1 }, deleted, args);
  }

  function deleted(reply: unknown): void {
    form.close();
    if (onSave) onSave(reply);
    if (args.onDelete) args.onDelete();
    $(`${BLOCK}${withKey(name)} .grid-entry${withData('value', id)}`).remove();
  }
}
