// Sends what people saved while their device was offline, oldest first, as soon as the servers can be reached.
(() => {
  /** A task that never says how it ended must not hold up the others for ever. */
  const LONGEST_TASK = 5 * 60 * 1000;
  /** As a count of failures it stands for a refusal: such a task waits for its owner's word. */
  const REFUSED = 3;
  /** A first failure may be a moment's. Whatever else still waits is looked at again later. */
  const [SOON, LATER] = [60 * 1000, 5 * 60 * 1000];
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

  /**
   * `refusal` is what the servers have said.
   * @typedef {{ id?: string, owner?: string, host?: string, task: string, arguments: Record<string, any>,
   *   created_date?: number, attempts?: number, failures?: number, refusal?: string }} Task
   * @typedef {{ isFinal?: boolean, refusal?: string }} Failure
   */

  /** Done, but still in a list that a full device didn't change. */
  const arrived = new Set();

  /** @type {() => Promise<Task[]>} */
  const readTasks = () =>
    new Promise((read) => kesto_get_offline_tasks((tasks) => read(tasks.filter((task) => !arrived.has(idOf(task))))));
  const isRefused = (/** @type {Task} */ { failures = 0 }) => failures >= REFUSED;

  /** Those of earlier builds are known by what they hold. */
  function idOf(/** @type {Task} */ { id, attempts, failures, refusal, ...task }) {
    return id ?? JSON.stringify({ ...task, arguments: { ...task.arguments, sentForm: undefined } });
  }

  /** Should the servers be out of reach, the next check comes when they are back. A login they must still know. */
  async function canSend() {
    if (!(await new Promise((tell) => kesto_is_offline(true, tell, true)))) return false;
    if (!login.qk_auth_setted()) return true;
    const { verifyToken } = vrel.app.backend_user_types.auth;
    return new Promise((tell) => {
      const failed = () => tell(false);
      verifyToken(false, ({ auth }) => tell(auth[1]), failed, true);
    });
  }

  /** Other tabs have the same queue. Where the browser has no locks or refuses them, the work is done all the same. */
  async function inTurn(/** @type {() => Promise<void>} */ work) {
    let result;
    await navigator.locks?.request('offline-cap-replay', () => (result = work())).catch(() => {});
    return result ?? work();
  }

  let isAtWork = false;
  /** @type {ReturnType<typeof setTimeout> | undefined} */
  let nextCheck;

  async function checkTasks() {
    if (isAtWork) return;
    isAtWork = true;
    clearTimeout(nextCheck);
    await inTurn(sendAll);
    isAtWork = false;
    const waiting = (await showTasks()).filter((task) => !isRefused(task));
    const hasFirstFailure = waiting.some(({ failures }) => failures === 1);
    if (waiting.length) nextCheck = setTimeout(checkTasks, hasFirstFailure ? SOON : LATER);
  }

  async function sendAll() {
    const tried = new Set();
    for (let isSure = false; ; isSure = true) {
      const task = nextOf(await showTasks(), tried);
      if (!task || !(isSure || (await canSend()))) return;
      const { sent, isDone, failure } = await replay(task);
      // A newer save may have put its values in while the older ones were on their way: they follow.
      if (isDone && !(await change(sent, (kept) => (isSame(kept, sent) ? undefined : kept)))) arrived.add(idOf(sent));
      if (!failure) continue;
      if (!failure.isFinal && !(await canSend())) return;
      tried.add(idOf(task));
      await change(task, (kept) => withFailure(kept, failure));
    }
  }

  /**
   * The oldest task that may go out. It overtakes none for the same record, save for one that was refused.
   * @param {Task[]} tasks
   * @param {Set<string>} tried
   */
  function nextOf(tasks, tried) {
    const held = new Set();
    return tasks.find((task) => {
      const record = recordOf(task);
      if (!isRefused(task) && !tried.has(idOf(task)) && !held.has(record)) return true;
      // One that has gone out without an answer may still be done.
      if (record && (!isRefused(task) || task.arguments.sentForm)) held.add(record);
      return false;
    });
  }

  /** The tasks of other plug-ins may know no records, and the members of a group may have the same. */
  function recordOf(/** @type {Task} */ task) {
    let record = '';
    vrel.try(() => {
      record = call(task, '_$_offline_record');
    });
    return record && `${record} ${task.arguments.app?.uid}`;
  }

  const isSame = (/** @type {Task} */ one, /** @type {Task} */ other) => JSON.stringify(one) === JSON.stringify(other);

  /**
   * Tells neither of an end nor of a failure when the task was changed or deleted before it could go out.
   * @returns {Promise<{ sent: Task, isDone?: boolean, failure?: Failure }>}
   */
  function replay(/** @type {Task} */ task) {
    return new Promise((ended) => {
      let sent = task;
      /** @type {(isFinal?: boolean, sentForm?: string, refusal?: string) => void} */
      const onError = (isFinal, _sentForm, refusal) => ended({ sent, failure: { isFinal, refusal } });
      /** Should the page go now, the next one can tell the servers what they may have done already. */
      const onSend = async (/** @type {string} */ sentForm, /** @type {() => void} */ send) => {
        const withForm = { ...sent, attempts: (sent.attempts ?? 0) + 1, arguments: { ...sent.arguments, sentForm } };
        let isCurrent = false;
        const isKept = await change(task, (kept) => {
          isCurrent = isSame(kept, sent) && kesto_is_own_task(kept);
          return isCurrent ? withForm : kept;
        });
        if (isKept) sent = withForm;
        if (isCurrent) send();
        else ended({ sent });
      };
      setTimeout(onError, LONGEST_TASK);
      try {
        call(task, '_$_offline', { taskId: task.id, onSuccess: () => ended({ sent, isDone: true }), onError, onSend });
      } catch (error) {
        console.error('A task fails.', task.task, error);
        onError(true);
      }
    });
  }

  /** A repeat of what was refused would get the same answer. No answer is no refusal, however often. @returns {Task} */
  function withFailure(/** @type {Task} */ task, /** @type {Failure} */ { isFinal, refusal }) {
    if (!isFinal) return { ...task, failures: task.failures ? REFUSED - 1 : 1 };
    return { ...task, failures: REFUSED, refusal, arguments: { ...task.arguments, sentForm: undefined } };
  }

  /** Calls the function that the app offers beside the one of the task. */
  function call(/** @type {Task} */ task, /** @type {string} */ ending, /** @type {object} */ more = {}) {
    const path = task.task.split('.');
    const name = path.pop() + ending;
    const holder = path.reduce((/** @type {any} */ inside, member) => inside[member], window);
    return holder[name]({ ...task.arguments, ...more });
  }

  /**
   * What `renew` makes of a task takes its place, and nothing takes it out. Tells whether the device has kept that.
   * @param {Task} task
   * @param {(kept: Task) => Task | undefined} renew
   */
  async function change(task, renew) {
    const renewed = (/** @type {Task} */ kept) => (idOf(kept) === idOf(task) ? (renew(kept) ?? []) : kept);
    const isKept = await new Promise((changed) =>
      kesto_change_offline_tasks((tasks) => tasks.filter((kept) => !arrived.has(idOf(kept))).flatMap(renewed), changed),
    );
    if (isKept) arrived.clear();
    return isKept;
  }

  /** While anything waits, a button leads to the list. An open list follows. What others have left behind is theirs. */
  async function showTasks() {
    const tasks = (await readTasks()).filter(kesto_is_own_task);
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
    const when = made.toLocaleString(languages.activeLang.replace('_', '-'), {
      dateStyle: 'medium',
      timeStyle: 'short',
    });
    const head = element('header', [
      element('span', when),
      isRefused(task) && element('span', label('offline_refused')),
    ]);
    const reason = task.refusal && div('').text(task.refusal);
    const inspectContainer = div(`offline-task ${isRefused(task) ? 'is-refused' : ''}`, [head, reason]);
    vrel.try(() => call(task, '_$_offline_inspect', { inspectContainer }), console.error);
    // One that may be on its way can't be taken back.
    if (!isRefused(task) && (isAtWork || !task.failures)) return inspectContainer;

    const again = () =>
      change(task, ({ failures, refusal, ...kept }) => kept)
        .then(showTasks)
        .then(checkTasks);
    const remove = () =>
      change(task, () => undefined)
        .then(showTasks)
        .then(checkTasks); // later changes of its record have waited for it
    const ask = () => vrel.modal.templates.are_you_sure(remove);
    return inspectContainer.append(
      element('footer', [btn('button-grey', label('delete'), ask), btn('button-blue', label('retry'), again)]),
    );
  }

  /** The button may lie behind a dialog. The line may have come back while its owner was asked whether to keep the task. */
  async function countTasks() {
    vrel.toast.new(`${label('offline_waiting')}: ${(await showTasks()).length}`, ICON);
    if (!kesto_is_offline()) checkTasks();
  }

  /** @type {string | undefined} */
  let lastPlace;

  /** The page may have closed with a full queue, or somebody comes back to theirs, or to a member of the group. */
  async function contentShown() {
    // A customer isn't known at once.
    if (!login.qk_auth_setted() && (await readTasks()).length)
      await new Promise((/** @type {any} */ known) => vrel.firebase.auth.isLoggedIn(known, known));
    const tasks = await showTasks();
    const present = vrel.cookie.get('x-kesto-token1') || fqdn;
    if (present !== lastPlace && !tasks.every(isRefused)) checkTasks();
    lastPlace = present;
  }

  kesto_register_function('offline_capability', 'tasks_check', checkTasks);
  kesto_register_function('offline_capability', 'tasks_counter', countTasks);
  kesto_register_content_ready(contentShown, true);
})();
