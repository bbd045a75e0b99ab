import { keptAddressee } from '../../library/server/addressee';
import { isOn } from '../../pure/flag';
import { isUnset } from '../../pure/nothing';
import { hasOwn } from '../../pure/own';
import type { OfflineTask, ReplayedTask } from '../../types/request';
import type { Values } from '../forms/definition';
import { getElementType } from '../rows/element-type';

/** Names a stored record, whichever of its table's forms is meant. A new one has no name yet. */
export function recordKey(name: string, id: unknown): string {
  const [module] = /^GC-M\d+/.exec(name) ?? [];
  return isUnset(id) ? '' : `${module ?? getElementType(name)}:${id}`;
}

/**
 * To be called when a record's values go out, for the sake of its changes that wait on the device. Once the values are
 * accepted, the returned function sees to it that older changes don't undo them, and that newer ones still come after them.
 */
export function overtake(record: string, replayed?: ReplayedTask): (accepted: Values) => void {
  if (!record || (replayed && !replayed.taskId)) return () => {};
  const isReplayed = ({ id }: OfflineTask): boolean => !!replayed && id === replayed.taskId;
  const app = replayed ? replayed.app : keptAddressee();
  // The members of a group may have the same ids.
  const isOfApp = ({ arguments: { app: theirs } }: OfflineTask): boolean => !app || !theirs || app.uid === theirs.uid;
  const isOther = (task: OfflineTask): boolean => isChangeOf(record, task) && isOfApp(task) && !isReplayed(task);
  const waiting = (): Promise<OfflineTask[]> => new Promise(kesto_get_offline_tasks);
  const older = waiting().then((tasks) => {
    const place = tasks.findIndex(isReplayed);
    return place < 0 ? tasks : tasks.slice(0, place);
  });

  return async (accepted) => {
    const isGone = [accepted.deleted, accepted.delete].some(isOn);
    const before = await older;
    if (!(await waiting()).some(isOther)) return;
    const settle = (task: OfflineTask): OfflineTask[] => {
      if (!isOther(task)) return [task];
      const asItWas = before.find(({ id }) => id === task.id);
      return isGone ? [] : settled(task, accepted, asItWas); // a change of a deleted record would be refused
    };
    kesto_change_offline_tasks(
      (tasks) => tasks.flatMap(settle),
      () => kesto_call_function('offline_capability', 'tasks_check'),
    );
  };
}

const isChangeOf = (record: string, { task, arguments: values }: OfflineTask): boolean =>
  task === 'vrel.content.set' && values.isEdit && recordKey(values.name, values.edit_id) === record;

/** An older task comes with what it was when the accepted values went out. */
function settled(task: OfflineTask, accepted: Values, asItWas?: OfflineTask): OfflineTask[] {
  // What has gone out of it is out of date or undone, so the next attempt is no repeat.
  const { sentForm, formData, ...values } = task.arguments;
  const common = Object.keys(formData).filter((field) => hasOwn(accepted, field));
  if (!common.length) return [task];
  const left = { ...formData };
  if (asItWas)
    for (const field of common) {
      // One that has gone out meanwhile may have come last: then the accepted values go out once more.
      if (task.attempts !== asItWas.attempts) left[field] = accepted[field];
      else delete left[field];
    }
  return Object.keys(left).length ? [{ ...task, arguments: { ...values, formData: left } }] : [];
}
