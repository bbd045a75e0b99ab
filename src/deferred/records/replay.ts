import { forage } from '../../library/core/forage';
import { div } from '../../library/ui/elements/element';
import { toast } from '../../library/ui/toast';
import { isRefusal, reasonOf } from '../../pure/failed-request';
import { parseJson } from '../../pure/json';
import { isUnset, type Unset } from '../../pure/nothing';
import type { ReplayedTask } from '../../types/request';
import { MARK } from '../ui/files/parked';
import { upload } from '../ui/files/upload';
import { reachApp } from './reach-app';
import { refusalText } from './refusal';
import { taskLines } from './task-lines';
import { recordKey } from './waiting-changes';
import { set, type WriteOptions } from './write';

/** A write that has waited on the device. */
interface Task {
  name: string;
  isEdit?: boolean;
  edit_id?: unknown;
  formData?: Record<string, any>;
  args?: WriteOptions;
}

/**
 * What the plug-in that replays adds to a task. A failure is final when another attempt would meet the same refusal, whose
 * reason it gets as a text. Else `sentForm` must be among the task's arguments the next time: the servers may have done the
 * work. A plug-in that gives `onSend` stores it there before, so that it outlives the page.
 */
export interface Outcomes extends ReplayedTask {
  onSuccess?: (() => void) | Unset;
  onError?: ((isFinal?: boolean, sentForm?: string, reason?: string) => void) | Unset;
}

/** Uploads the write's files, one after the other, and sends it. They stay parked until it is accepted. */
export function replay(task: Task & Outcomes): void {
  const { name, isEdit, edit_id, formData = {}, args, onSuccess, onError } = task;
  const addresses = new Map<string, string>();
  const withAddresses = () =>
    mapValues(formData, (value) =>
      replaced(value, (id) => {
        if (!addresses.has(id)) addresses.set(id, '');
        return addresses.get(id) as string;
      }),
    );
  const failed = (): void => tellFailure(task);
  const refused = (reply: any): void => void (onError && onError(true, undefined, refusalText(name, reply)));
  const accepted = (): void => {
    for (const id of addresses.keys()) forage.delete(keyOf(id));
    if (onSuccess) onSuccess();
  };
  const send = async (): Promise<void> => {
    withAddresses(); // finds them
    for (const id of addresses.keys()) addresses.set(id, await addressOf(id));
    task.app = await new Promise((reached) => reachApp(task.app, reached));
    // With the addresses of its files it is another write than the one that was sent before they had any.
    if (addresses.size && task.sentForm?.includes(MARK)) delete task.sentForm;
    const options = { ...args, replayed: task, errorCallback: failed, onRefused: refused, inBackground: true };
    // Not by its page name: what plug-ins have put around it was done when the record was saved.
    set(name, isEdit, edit_id, withAddresses(), accepted, options);
  };
  send().catch(failed);
}

/** The servers' last word ends it, and a reply that says no in the ordinary way. */
export function tellFailure({ onError, failure, sentForm }: Outcomes, isRefused = false): void {
  if (!onError) return;
  if (failure && isRefusal(failure)) onError(true, undefined, div('', reasonOf(failure)).text());
  else if (isRefused) onError(true);
  else onError(false, sentForm);
}

const keyOf = (id: string): string => `upload-${id}`;

const mapValues = (record: object, change: (value: unknown) => unknown): Record<string, unknown> =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value)]));

/** A value with addresses in place of its parked files, however deep in its JSON text. A text that only names the mark stays. */
function replaced(value: unknown, addressOf: (id: string) => string): unknown {
  if (typeof value !== 'string' || !value.includes(MARK)) return value;
  const members = parseJson(value);
  if (Object.keys(members)[0] === MARK) return addressOf(String(members[MARK]));

  const inside = (member: unknown): unknown => {
    if (Array.isArray(member)) return member.map(inside);
    return member && typeof member === 'object' ? mapValues(member, inside) : replaced(member, addressOf);
  };
  const changed = JSON.stringify(inside(members));
  return changed === JSON.stringify(members) ? value : changed;
}

function addressOf(id: string): Promise<string> {
  return new Promise((resolve, reject) =>
    forage.get(keyOf(id), (parked) => {
      if (parked === undefined)
        reject(); // the store is silent, the file may well be there
      else if (!parked?.upload) {
        toast.new(label('offline_file_missing'), icon.danger, 'danger', '', false);
        resolve('error');
      } else if (parked.address) resolve(parked.address);
      else {
        const { dataString, fb_folder: folder, file_extension: extension, file } = parked.upload;
        const name = file?.name || `screenshot${random.string(8)}`;
        // A write that fails after this must not upload it again.
        const onSuccess = (address: string): void =>
          forage.set(keyOf(id), { ...parked, address }, () => resolve(address));
        upload({ file: dataString, folder, extension, name, onSuccess, onError: reject, noLoader: true });
      }
    }),
  );
}

/** Names what the write changes, so that later changes of it don't overtake this one. */
export const recordOfTask = ({ name, isEdit, edit_id }: Task): string => (isEdit ? recordKey(name, edit_id) : '');

/** Shows what waits. */
export function inspect({ name, formData, inspectContainer }: Task & { inspectContainer: JQuery }): void {
  const values = Object.values(formData ?? {}).filter((value) => !isUnset(value));
  if (name) $(inspectContainer).append(taskLines.pairs([['Target', name]]));
  if (formData) $(inspectContainer).append(taskLines.heading('Data'), taskLines.values(values));
}
