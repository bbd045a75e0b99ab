import { beforeAll, expect, test } from 'vitest';
import { startServers } from '../../../journeys/support/ask-servers';
import { runningApp } from '../../../journeys/support/unit/running-app';
import './offline_capability.js';

const { ask, logIn, post } = await startServers();
const [TABLE, NAME] = ['_custom_module_7', '_custom_module_7_name'];
/** Both write that table. */
const FORMS = ['GC-M7F1', 'GC-M7V74'];

let isCut = false;
/** What happens to the next write: it gets lost, or its answer does, and the line is cut; or the servers are busy. */
let accident: string | undefined;
/** By value: in whose name it has arrived. */
const senders = new Map<string, string>();

/** Requests reach a platform that is as strict as the real one. */
async function deliver(
  { url = '', type = 'GET', data }: JQuery.AjaxSettings,
  headers: object,
): Promise<[number, unknown?]> {
  const fate = url.endsWith('Content/Set') ? accident : undefined;
  if (fate) accident = undefined;
  isCut ||= fate === 'lost';
  if (isCut) return [0];
  if (fate === 'busy') return [503];
  const names = Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value]);
  const { status, body } = await ask(type, new URL(url).pathname.slice(1), Object.fromEntries(names), `${data ?? ''}`);
  const [thing] = /thing \d+/.exec(decodeURIComponent(`${data}`)) ?? [];
  if (thing) senders.set(thing, vrel.cookie.get('username'));
  isCut ||= fate === 'unheard';
  return isCut ? [0] : [status, body];
}

beforeAll(() => {
  $.ajaxTransport('+*', (settings) => ({
    send: (headers, complete) =>
      void deliver(settings, headers)
        .catch(() => [0]) // the platform stops after the last walk
        .then(([status, body]) =>
          complete(status as number, status === 200 ? 'success' : 'error', { text: JSON.stringify(body ?? {}) }),
        ),
    abort() {},
  }));
  runningApp();
  app.plugins = { installed: ['offline_capability'] };
  global_settings = { disable_offline_cap_tasks_question: 1 };
  globalThis.$KESTO_OFFLINE_INTERVAL_RUNNING = true; // the walk says when the line is back
  options.uri.wp = 'http://demo.localhost:8100/';
  fqdn = 'demo.localhost:8100';
});

async function become(username: string): Promise<void> {
  isCut = false;
  vrel.cookie.clear(true);
  const session = { ...(await logIn(username)), appData: '{}', username };
  for (const [name, value] of Object.entries(session)) vrel.cookie.set(name, value);
  await new Promise<void>((known) => vrel.app.backend_user_types.auth.verifyToken(false, () => known(), known, true));
}

/** Presses the form's button until the form closes. */
async function save(form: string, id: string, thing: string): Promise<void> {
  for (let isClosed = false; !isClosed; )
    await new Promise<void>((ended) => {
      const close = () => {
        isClosed = true;
        ended();
      };
      const options = { use_v4: true, offlineCapability: 'cache', f: { close }, errorCallback: ended };
      vrel.content.set(form, !!id, id, { [NAME]: thing }, '', options);
    });
}

/** Comes back, and tries again what has failed too often. */
async function sendAll(username: string): Promise<void> {
  await become(username);
  const waiting = async () => {
    kesto_we_are_online();
    if (!$('.offline-tasks').length) $('.offline-waiting').trigger('click');
    for (const button of $('.offline-task .kesto-btn')) if (button.textContent === 'Retry') button.click();
    const tasks = await new Promise<any[]>(kesto_get_offline_tasks);
    return tasks.filter(kesto_is_own_task).length;
  };
  await expect.poll(waiting, { timeout: 15_000 }).toBe(0);
  vrel.modal.closeAll(true);
}

// Each of these seeds has found something.
test.each([2, 3, 5, 6, 8, 10])(
  'desk and bar share a device whose line drops: all that they saw last arrives once, in their names (%i)',
  async (seed) => {
    let state = seed + 1;
    const oneOf = <Choice>(...choices: Choice[]): Choice => {
      state = (state * 48_271) % 2_147_483_647;
      return choices[state % choices.length];
    };
    await post('__reset');
    senders.clear();
    const seen: Record<string, string> = { 1: 'Blue umbrella', 2: 'Red scarf' };
    const [made, makers]: [string[], [string, string][]] = [[], []];

    for (let step = 10; step < 22; step++) {
      const username = step % 8 < 4 ? 'desk' : 'bar';
      if (step % 4 === 0 || step === 10) await become(username);
      isCut = oneOf(true, false);
      if (!isCut) kesto_we_are_online();
      accident = oneOf('lost', 'unheard', 'busy', undefined);
      const [id, thing] = [oneOf('', '1', '2'), `thing ${step}`];
      await save(oneOf(...FORMS), id, thing);
      makers.push([thing, username]);
      if (id) seen[id] = thing;
      else made.push(thing);
    }
    accident = undefined;
    for (const username of ['desk', 'bar']) await sendAll(username);

    const rows: any[] = Object.values((await post('api/Content/Get', { data: [TABLE] })).body[TABLE][0]);
    const names = rows.map((row) => row[NAME]);
    expect([names[0], names[1], ...names.slice(45).sort()]).toEqual([seen[1], seen[2], ...made]);
    expect(makers).toEqual(expect.arrayContaining([...senders]));
  },
);
