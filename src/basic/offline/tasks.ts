import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { oneAtATime } from '../../pure/one-at-a-time';
import { closeWaitModals } from '../../pure/wait-modals';
import type { OfflineTask } from '../../types/request';
import { presentHost, presentOwner } from './owner';

/** Oldest first. The plug-in that replays the tasks reads and empties this list. */
const QUEUE = 'offline-cap-tasks';

/** The whole list is read and written each time, also by other tabs. */
const inTurn = oneAtATime(QUEUE);

/** Keeps a task until the network is back, after the user has agreed. It counts as queued only when the device has it. */
export function queueTask(task: OfflineTask, queued: () => void, failed: () => void): void {
  loader.stop();
  closeWaitModals();
  const kept = asStored(task);
  if (!kept) {
    failed();
    return;
  }
  const queue = (): void => {
    loader.start(); // or a second press would queue it again
    kesto_change_offline_tasks(
      (tasks) => [...tasks, kept],
      (isKept) => {
        loader.stop();
        if (!isKept) {
          failed();
          return;
        }
        kesto_call_function('offline_capability', 'tasks_counter');
        vrel.try(() => task.arguments.onOffline?.());
        queued();
      },
    );
  };
  if (isOn(global_settings.disable_offline_cap_tasks_question)) {
    queue();
    return;
  }
  const confirm = `${label('confirm')} ${vrel.ele.icon(vrel.icons.confirm)}`;
  vrel.popup.classic(label('offlineCapOn'), label('offlineCapOnTasksInfo'), false, [
    vrel.ele.btn('info cancel', label('cancel'), () => {}),
    vrel.ele.btn('success', confirm, queue),
  ]);
}

function asStored(task: OfflineTask): OfflineTask | undefined {
  try {
    // Only a task that names its app reaches it from anywhere.
    const host = task.arguments?.app ? undefined : presentHost();
    return JSON.parse(JSON.stringify({ ...task, id: random.string(16), owner: presentOwner(), host }));
  } catch (error) {
    console.error(`The task "${task.task}" can’t be kept.`, error);
    return undefined;
  }
}

export function kesto_get_offline_tasks(callback: (tasks: OfflineTask[]) => void): void {
  vrel.forage.get(QUEUE, (stored) => {
    const tasks = parseJson(stored, false, true);
    callback(Array.isArray(tasks) ? tasks : []);
  });
}

/** Stores what `change` makes of the list, and tells whether the device has kept that. */
export function kesto_change_offline_tasks(
  change: (tasks: OfflineTask[]) => OfflineTask[],
  changed?: (isKept: boolean) => void,
): void {
  inTurn((written) =>
    kesto_get_offline_tasks((tasks) => {
      const kept = change(tasks);
      const ended = (isKept: boolean): void => {
        written();
        changed?.(isKept);
      };
      // A full device may refuse even an empty list, and would send its last task again at each start.
      if (tasks.length && !kept.length) vrel.forage.delete(QUEUE, () => ended(!vrel.forage.exists(QUEUE)));
      else vrel.forage.set(QUEUE, JSON.stringify(kept), ended);
    }),
  );
}
