// Sends what people saved while their device was offline, oldest first, as soon as the servers can be reached.
(() => {
  const QUEUE = 'offline-cap-tasks';
  /** A task that never says how it ended must not hold up the others for ever. */
  const LONGEST_TASK = 5 * 60 * 1000;

  /** @typedef {{ task: string, arguments: Record<string, any> }} Task */

  /** @type {(use: (tasks: Task[]) => void) => void} */
  const readTasks = (use) =>
    vrel.forage.get(QUEUE, (text) => {
      const tasks = vrel.helpers.json.parse(text);
      use(Array.isArray(tasks) ? tasks : []);
    });

  let isAtWork = false;

  function checkTasks() {
    if (isAtWork) return;
    isAtWork = true;
    replayFrom(0);
  }

  /** Tasks that fail stay in the queue, and the next check tries them again. */
  function replayFrom(/** @type {number} */ place) {
    readTasks((tasks) => {
      const task = tasks[place];
      if (!task) {
        isAtWork = false;
        return;
      }
      replay(task, (isDone) => {
        if (isDone) remove(place, () => replayFrom(place));
        else replayFrom(place + 1);
      });
    });
  }

  function replay(/** @type {Task} */ task, /** @type {(isDone: boolean) => void} */ ended) {
    const end = (/** @type {boolean} */ isDone) => {
      clearTimeout(timer);
      const tell = ended;
      ended = () => {};
      tell(isDone);
    };
    const timer = setTimeout(() => end(false), LONGEST_TASK);
    try {
      const path = task.task.split('.');
      const name = `${path.pop()}_$_offline`;
      const owner = path.reduce((/** @type {any} */ inside, member) => inside[member], window);
      owner[name]({ ...task.arguments, onSuccess: () => end(true), onError: () => end(false) });
    } catch (error) {
      console.error('A task can’t be replayed.', task.task, error);
      end(false);
    }
  }

  /** Others may have joined the queue behind it meanwhile. */
  function remove(/** @type {number} */ place, /** @type {() => void} */ done) {
    readTasks((tasks) => {
      tasks.splice(place, 1);
      vrel.forage.set(QUEUE, JSON.stringify(tasks), done);
    });
  }

  /** Tells how much waits, each time when something joins the queue. */
  function countTasks() {
    readTasks((tasks) => {
      const text = vrel.helpers.getText({
        en: 'Waiting to be sent',
        de: 'Wartet auf den Versand',
        fr: 'En attente d’envoi',
        it: 'In attesa di invio',
        es: 'Pendiente de envío',
      });
      vrel.toast.new(`${text}: ${tasks.length}`, 'ion-ios-cloud-upload-outline');
    });
  }

  kesto_register_function('offline_capability', 'tasks_check', checkTasks);
  kesto_register_function('offline_capability', 'tasks_counter', countTasks);
  // The page may have closed with a full queue. Should the servers be out of reach, the check comes when they are back.
  kesto_register_content_ready(() =>
    readTasks((tasks) => {
      if (tasks.length) kesto_is_offline(true, (isReachable) => isReachable && checkTasks(), true);
    }),
  );
})();
