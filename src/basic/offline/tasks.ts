import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { oneAtATime } from '../../pure/one-at-a-time';
import { closeWaitModals } from '../../pure/wait-modals';
import type { OfflineTask } from '../../types/request';

/** The plug-in that replays the tasks reads and empties this list. */
const QUEUE = 'offline-cap-tasks';

/** Keeps a task until the network is back, after the user has agreed. One that can't be written down fails at once. */
export function queueTask(task: OfflineTask, queued: () => void, failed: () => void): void {
  loader.stop();
  closeWaitModals();
  const kept = asStored(task);
  if (!kept) {
    failed();
    return;
  }
  const queue = (): void => {
    append(kept);
    vrel.try(() => task.arguments.onOffline?.());
    queued();
  };
  if (isOn(global_settings.disable_offline_cap_tasks_question)) {
    queue();
    return;
  }
  const confirm = `${label('confirm')} ${vrel.ele.icon(vrel.icons.confirm)}`;
  vrel.popup.classic(label('offlineCapOn'), label('offlineCapOnTasksInfo'), false, [
    vrel.ele.btn('info', label('cancel'), () => {}),
    vrel.ele.btn('success', confirm, queue),
  ]);
}

function asStored(task: OfflineTask): OfflineTask | undefined {
  try {
    return JSON.parse(JSON.stringify(task));
  } catch (error) {
    console.error(`The task "${task.task}" can’t be kept.`, error);
    return undefined;
  }
}

/** The whole list is read and written each time. The plug-in and other tabs take their turns under the same name. */
const inTurn = oneAtATime(QUEUE);

function append(task: OfflineTask): void {
  inTurn((written) =>
    vrel.forage.get(QUEUE, (stored) => {
      const tasks = parseJson(stored, false, true);
      const list = Array.isArray(tasks) ? tasks : [];
      vrel.forage.set(QUEUE, JSON.stringify([...list, task]), (isKept) => {
        written();
        if (isKept) kesto_call_function('offline_capability', 'tasks_counter');
        // The caller has gone on by now: only the user can still be told.
        else vrel.popup.unknown_error();
      });
    }),
  );
}
