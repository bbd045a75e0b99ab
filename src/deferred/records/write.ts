import { isOnScreen, keptAddressee } from '../../library/server/addressee';
import { lost_connection } from '../../library/ui/modal/templates/errors';
import { toast } from '../../library/ui/toast';
import { isRefusal } from '../../pure/failed-request';
import { type Flag, isOff, isOn } from '../../pure/flag';
import { isUnset, type Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { guarded } from '../../pure/run-all';
import { closeWaitModals } from '../../pure/wait-modals';
import type { Answered, Failed, OfflineTask, ReplayedTask } from '../../types/request';
import type { Values } from '../forms/definition';
import { askServers } from '../rows/ask-servers';
import { fillRow } from '../rows/cached-rows';
import { getElementType } from '../rows/element-type';
import { changesIn, noteAhead, noteTaken } from './changes';
import { takeEdit } from './edit';
import { runSaveHooks, tellPlugins } from './hooks';
import { markWork } from './marks';
import { showRefusal } from './refusal';
import { takeReply } from './reply';
import { overtake, recordKey } from './waiting-changes';

/** A form's whole options may stand here. */
export interface WriteOptions {
  /** The main servers take the write; only there it can wait for a connection. */
  use_v4?: Flag;
  offlineCapability?: unknown;
  /** Hears that the write waits on the device. */
  offlineCallback?: Answered;
  /** Whoever gives it tells the user of a failed request. */
  errorCallback?: Failed;
  /** Gets a reply that refuses the values, which the user has been told. */
  onRefused?: Answered;
  /** Nobody waits for it: the loader and the dialogs that ask to wait are somebody else's. */
  inBackground?: boolean;
  /** The task that is replayed: its write may have arrived before. */
  replayed?: ReplayedTask;

  /** The form that the values come from. */
  f?: { close(): void } | Unset;
  not_close?: Flag;
  /** The form closes and the row changes before the server has answered. */
  simulate_saving?: Flag;
  delete?: Flag;

  /** False skips the hooks of the form's definition. */
  onSave?: unknown;
  skipNewRowLocalCache?: Flag;
  prevent_update_with_sended_data?: Flag;
  /** A further table whose row takes the values. */
  updateLocalCache?: string | Unset;

  [option: string]: any;
}

export interface Write {
  /** Of the form or the table. */
  name: string;
  /** The table of the cache in which its rows live. */
  type: string;
  id: any;
  isEdit: boolean;
  isDelete: boolean;
  /** What the servers get. */
  values: Values;
  /** All of the form, for hooks. */
  formData: Values;
  options: WriteOptions;
}

/** Forms that have handed on their values, and wait for the servers' word. */
const waiting = new WeakSet<object>();
export const isWaiting = (form: object): boolean => waiting.has(form);

/** The one road by which a record is saved. The cache follows, and then the caller hears of it. */
export function set(
  name: string,
  isEdit: unknown,
  id: unknown,
  given: Values | Unset,
  onSuccess?: Answered,
  args?: WriteOptions | Unset,
): void {
  const [formData, options] = [given || {}, args || {}];
  const isDelete = [formData.deleted, formData.delete, options.delete].some(isOn);
  const values = isOn(isEdit) && !isDelete ? changesIn(options.f, name, id, formData) : formData;
  const type = getElementType(name);
  const write: Write = { name, type, id, isEdit: isOn(isEdit), isDelete, values, formData, options };
  const isSimulated = isOn(options.simulate_saving);
  const closeForm = (): void => void guarded(() => options.f && options.f.close());
  const closeWhenDone = (): void => void (isOn(options.not_close) || closeForm());
  const withdrawSuccess = (): void =>
    void (isSimulated && toast.new(label('change_not_saved'), icon.danger, 'danger', '', false));
  const endWait = (): void => void (options.f && waiting.delete(options.f));

  const fields = fieldsOf(write);
  const mark = write.isEdit && !isDelete ? undefined : markWork(fields);
  const keepMark = options.replayed ? undefined : mark?.keep; // a task repeats itself
  if (isSimulated) {
    closeForm();
    showEarly(write);
  }

  const keepOrder = overtake(write.isEdit ? recordKey(name, id) : '', options.replayed);
  if (options.f) waiting.add(options.f);
  const method = !isUnset(options.offlineCapability) && kesto_get_offline_capability(asTask(write));
  askServers('Content/Set', fields, answered, {
    main: isOn(options.use_v4) && {
      offline: { method, answered: queued, unanswered: keepMark },
      replayed: options.replayed,
      notice: lost_connection,
    },
    failed,
    isQuiet: !!options.errorCallback,
  });

  function answered(reply: any): void {
    endWait();
    mark?.drop();
    if (!options.inBackground) loader.stop();
    if (showRefusal(write, reply)) {
      withdrawSuccess();
      if (options.onRefused) options.onRefused(reply);
      return;
    }
    closeWhenDone();
    noteTaken(write);
    keepOrder(values);
    if (!isOnScreen(options.replayed?.app)) {
      if (onSuccess) onSuccess(reply); // neither rows nor plug-ins here are of the app that it was for
      return;
    }
    takeReply(write, reply);
    for (const key of ['', `-${write.type}`])
      tellPlugins(`core-content-set-success${key}`, reply, formData, write.isEdit);
    if (!isOff(options.onSave)) runSaveHooks(write, reply);
    if (onSuccess) onSuccess(reply);
  }

  function queued(): void {
    endWait();
    mark?.drop(); // the task keeps its own form
    closeWhenDone(); // or a second press would queue the record again
    if (options.offlineCallback) options.offlineCallback();
  }

  function failed(...reasons: any[]): void {
    endWait();
    const [failure] = reasons; // of the app's host; the main servers have told before
    if (failure && !failure.pdo_error && !isRefusal(failure)) keepMark?.();
    if (!options.inBackground) {
      loader.stop();
      closeWaitModals();
    }
    withdrawSuccess();
    if (options.errorCallback) options.errorCallback(...reasons);
  }
}

/** The values travel as a list of records with one member each, so that they keep their order. */
function fieldsOf({ name, id, isEdit, values }: Write): Values {
  return {
    t: name,
    v: JSON.stringify(Object.entries(values).map(([field, value]) => ({ [field]: value ?? '' }))),
    i: isEdit ? id : '',
    el: kesto_get_editLang(),
    $active_cms_store: globalThis.$active_cms_store ?? '',
  };
}

function showEarly(write: Write): void {
  takeEdit(write, write.id);
  noteAhead(write);
}

function asTask(write: Write): OfflineTask {
  const { name, id, isEdit, values, options } = write;
  const onOffline = (): void => {
    if (!isEdit) return;
    showEarly(write);
    kesto_update_offline_cache(name, (reply, save) => {
      const row = own<Values>(own<any>(reply, name)?.[0], id);
      if (!row) return;
      fillRow(row, values);
      save(reply);
    });
  };
  const args = { use_v4: isOn(options.use_v4) };
  const app = keptAddressee();
  return { task: 'vrel.content.set', arguments: { name, isEdit, edit_id: id, formData: values, args, app, onOffline } };
}
