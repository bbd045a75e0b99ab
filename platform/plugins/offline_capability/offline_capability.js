// Sends what people saved while their device was offline, oldest first, as soon as the servers can be reached.
(() => {
  const QUEUE = 'offline-cap-tasks';
  /** A task that never says how it ended must not hold up the others for ever. */
  const LONGEST_TASK = 5 * 60 * 1000;
  /** After so many failures with servers that answer, or one refusal, a task waits for its owner's word. */
  const ATTEMPTS = 3;
  /** A first failure may be a moment's. The last attempt is kept for later, as after the next login. */
  const SECOND_ATTEMPT = 60 * 1000;
  const ICON = 'ion-ios-upload-outline';
  const STYLES = `
    .kesto-btn.offline-waiting {
      position: fixed; inset: auto auto calc(var(--bottom-bar, 0px) + 12px) 12px; z-index: var(--layer-bar);
      width: auto; max-width: calc(100% - 24px); border-radius: var(--corner-pill);
      box-shadow: 0 0 0 2px var(--surface), var(--floating);
    }
    .offline-task { display: grid; gap: 2px; padding: var(--space-4) 0 }
    .offline-task + .offline-task { border-top: 1px solid var(--line) }
    .offline-task > header, .offline-task > footer { display: flex; flex-wrap: wrap; gap: var(--space-2) var(--space-3) }
    .offline-task > header { justify-content: space-between; margin-bottom: var(--space-2); font-weight: var(--weight-title) }
    .offline-task > footer { justify-content: flex-end; margin-top: var(--space-2) }
    .offline-task.is-refused > header { color: var(--stop) }`;

  /** @typedef {{ task: string, arguments: Record<string, any>, created_date?: number, failures?: number }} Task */

  /** @type {() => Promise<Task[]>} */
  const readTasks = () =>
    new Promise((read) =>
      vrel.forage.get(QUEUE, (text) => {
        const tasks = vrel.helpers.json.parse(text);
        read(Array.isArray(tasks) ? tasks : []);
      }),
    );
  const isRefused = (/** @type {Task} */ { failures = 0 }) => failures >= ATTEMPTS;
  /** Should they be out of reach, the next check comes when they are back. */
  const serversAnswer = () => new Promise((tell) => kesto_is_offline(true, tell, true));

  /** Other tabs have the same queue. Where the browser has no locks or refuses them, the work is done all the same. */
  async function inTurn(/** @type {string} */ name, /** @type {() => Promise<any>} */ work) {
    let result;
    await navigator.locks?.request(name, () => (result = work())).catch(() => {});
    return result ?? work();
  }

  let isAtWork = false;
  /** @type {ReturnType<typeof setTimeout> | undefined} */
  let nextCheck;

  async function checkTasks() {
    if (isAtWork) return;
    isAtWork = true;
    clearTimeout(nextCheck);
    showTasks();
    await inTurn('offline-cap-replay', sendAll);
    isAtWork = false;
    if ((await showTasks()).some(({ failures }) => failures === 1)) nextCheck = setTimeout(checkTasks, SECOND_ATTEMPT);
  }

  async function sendAll() {
    const failed = new Set();
    for (;;) {
      const task = (await readTasks()).find((one) => !isRefused(one) && !failed.has(JSON.stringify(one)));
      if (!task) return;
      const kept = await replay(task);
      const isCut = kept && !(await serversAnswer());
      if (isCut) kept.failures = task.failures;
      failed.add(JSON.stringify(kept));
      if (!(await replace(task, kept)) || isCut) return;
    }
  }

  /** Hands back the task as it must wait on, or nothing when it has arrived. @returns {Promise<Task | undefined>} */
  function replay(/** @type {Task} */ task) {
    return new Promise((ended) => {
      /** @type {(isFinal?: boolean, sentForm?: string) => void} */
      const onError = (isFinal, sentForm) => {
        const failures = isFinal ? ATTEMPTS : (task.failures ?? 0) + 1;
        // A repeat of what was refused would get the same answer.
        ended({ ...task, arguments: { ...task.arguments, sentForm: isFinal ? undefined : sentForm }, failures });
      };
      setTimeout(onError, LONGEST_TASK);
      if (!call(task, '_$_offline', { onSuccess: () => ended(undefined), onError })) onError(true);
    });
  }

  function call(/** @type {Task} */ task, /** @type {string} */ ending, /** @type {object} */ more) {
    try {
      const path = task.task.split('.');
      const name = path.pop() + ending;
      path.reduce((/** @type {any} */ inside, member) => inside[member], window)[name]({ ...task.arguments, ...more });
      return true;
    } catch (error) {
      console.error(`A task’s ${ending} fails.`, task.task, error);
      return false;
    }
  }

  /** Without another one it leaves the queue. Tells whether the store has taken that. @param {Task} task @param {Task} [other] */
  async function replace(task, other) {
    const isKept = await inTurn(QUEUE, async () => {
      const tasks = await readTasks();
      const place = tasks.findIndex((one) => JSON.stringify(one) === JSON.stringify(task));
      if (place < 0) return false;
      tasks.splice(place, 1, ...(other ? [other] : []));
      return new Promise((written) => vrel.forage.set(QUEUE, JSON.stringify(tasks), written));
    });
    await showTasks();
    return isKept;
  }

  /** While anything waits, a button leads to the list. An open list follows. */
  async function showTasks() {
    const tasks = await readTasks();
    $('.offline-waiting').remove();
    $('.offline-tasks')
      .empty()
      .append(tasks.length ? tasks.map(drawTask) : label('offline_nothing_waits'));
    if (!tasks.length) return tasks;
    const open = () => {
      vrel.modal.new(label('offline_waiting'), vrel.ele.div('offline-tasks'), true, [], null, {
        no_cancel_button: true,
      });
      showTasks();
    };
    const words = `${vrel.ele.icon(ICON)} <span>${label('offline_waiting', null, true)}: ${tasks.length}</span>`;
    vrel.css.new(STYLES, 'offline-tasks');
    vrel.ele
      .btn(`offline-waiting ${tasks.some(isRefused) ? 'button-red' : 'button-blue'}`, words, open)
      .appendTo('body');
    return tasks;
  }

  function drawTask(/** @type {Task} */ task) {
    const { btn, div, new: element } = vrel.ele;
    const made = new Date((task.created_date ?? 0) * 1000);
    const when = made.toLocaleString(languages.activeLang, { dateStyle: 'medium', timeStyle: 'short' });
    const head = element('header', [
      element('span', when),
      isRefused(task) && element('span', label('offline_refused')),
    ]);
    const inspectContainer = div(`offline-task ${isRefused(task) ? 'is-refused' : ''}`, head);
    call(task, '_$_offline_inspect', { inspectContainer });
    // One that may be on its way can't be taken back.
    if (!isRefused(task) && (isAtWork || !task.failures)) return inspectContainer;

    const again = () => replace(task, { ...task, failures: undefined }).then(checkTasks);
    const ask = () =>
      vrel.popup.classic(label('are_you_sure'), '', true, [btn('danger', label('yes'), () => replace(task))]);
    return inspectContainer.append(
      element('footer', [btn('button-grey', label('delete'), ask), btn('button-blue', label('retry'), again)]),
    );
  }

  /** The button may lie behind a dialog. */
  async function countTasks() {
    vrel.toast.new(`${label('offline_waiting')}: ${(await showTasks()).length}`, ICON);
  }

  kesto_register_function('offline_capability', 'tasks_check', checkTasks);
  kesto_register_function('offline_capability', 'tasks_counter', countTasks);
  // The page may have closed with a full queue.
  kesto_register_content_ready(async () => {
    if (!(await showTasks()).every(isRefused) && (await serversAnswer())) checkTasks();
  });
})();
