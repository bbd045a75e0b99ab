import { storage } from '../../../library/core/storage';
import { auth } from '../../../library/identity/auth';
import { storedTemporaryUid } from '../../../library/identity/auth/current-user';
import { data } from '../../../library/identity/data';
import { Database, readValue } from '../../../library/identity/database';
import { ask } from '../../../library/server/ask';
import { popup } from '../../../library/ui/popup';
import { showFailedRequest } from '../../../pure/failed-request';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { oneAtATime } from '../../../pure/one-at-a-time';
import type { FailedRequest } from '../../../types/request';
import { within } from '../within';

const TASK = 'migrationTask';
const PATIENCE = 10_000;

/** What the device keeps from a temporary user's sign-in until the platform has moved the orders. */
interface Task {
  temporary_id: string;
  /** Also stands in the temporary user's data, and so proves to the platform that both are one person. */
  migrationKey: string;
  /** The order tree, until it is copied. */
  migrationData: object;
  /** The uid of the first account that the task has met. The orders go to no other. */
  account?: string;
}

/** All tabs hear of a sign-in. Whoever comes second finds nothing left to do. */
const inTurn = oneAtATime('migration');

/** Notes what a temporary user is to take along, before the sign-in ends that user. Without a line nothing goes on. */
export function prepareMigration(callback?: (() => void) | Unset, failed?: (() => void) | Unset): void {
  const done = callback || ((): void => {});
  const prepare = (uid: string): void => {
    if (!uid) done();
    else
      noteTask(uid).then(done, () => {
        popup.no_internet();
        if (failed) failed();
      });
  };
  if (auth.user) prepare(auth.isRealUser() ? '' : auth.user.uid);
  // Each scanned code opens a tab, and the guest may have ordered in another one.
  else auth.secrets.load(() => prepare(storedTemporaryUid()));
}

async function noteTask(uid: string): Promise<void> {
  const path = `temp_user_data/orders/${uid}`;
  const migrationKey = random.string(200);
  const [tree] = await Promise.all([readTree(`${path}/apps`), write({ [`${path}/migration/key`]: migrationKey })]);
  const earlier = read(TASK);
  if (earlier?.account) save(setAsideFor(earlier.account), earlier);
  save(TASK, { temporary_id: uid, migrationKey, migrationData: tree ?? {} });
}

/** Whether orders wait for the account that is signed in. */
export const isMigrationDue = (): boolean => dueTasks().length > 0;

/** Moves them there. Calls back also after a failure: the customer is in, and the next start tries again. */
export function migrate(callback?: (() => void) | Unset): void {
  const { user } = auth;
  inTurn(async (endTurn) => {
    globalThis.$pendingMigration = true;
    if (auth.user?.uid === user?.uid) for (const name of dueTasks()) await move(name);
    globalThis.$pendingMigration = false;
    endTurn();
    if (callback) callback();
  });
}

/**
 * A task whose sign-in never came about must not go to the next person at this device. While its guest is still there,
 * another tab may be on the way back from a service with it.
 */
export function dropUnusedTask(): void {
  const task = read(TASK);
  if (!task?.account && task?.temporary_id !== storedTemporaryUid()) storage.delete(TASK);
}

/** Where an unfinished task waits for its account when the next guest needs the place. */
const setAsideFor = (uid: string): string => `${TASK}.${uid}`;

function dueTasks(): string[] {
  const uid = auth.isRealUser() && auth.user?.uid;
  if (!uid) return [];
  return [setAsideFor(uid), TASK].filter((name) => {
    const task = read(name);
    return task && (task.account ?? uid) === uid;
  });
}

function read(name: string): Task | undefined {
  const task = parseJson(storage.get(name));
  return task.temporary_id && task.migrationKey ? task : undefined;
}

const save = (name: string, task: Task): void => storage.set(name, JSON.stringify(task));

async function move(name: string): Promise<void> {
  const [task, account] = [read(name), auth.user];
  if (!task || !account) return;
  const isFirstTry = !task.account;
  task.account = account.uid;
  save(name, task);
  // The task holds all that is still needed of the guest, who could else come back and take the orders elsewhere.
  if (isFirstTry) auth.endTemporaryUser();
  try {
    // The copies come first and only once: after the platform's move they would put old statuses over new ones.
    await write(copiesOf(task.migrationData, `${data.refs()?.orders}/apps`));
    save(name, { ...task, migrationData: {} });
    if (auth.user?.uid !== account.uid) return;
    await new Promise((answered, failed) => {
      const fields = { uid: task.temporary_id, mail: account.email, key: task.migrationKey };
      ask({ target: 'AppUser/Migrate', fields, auth: 'FIREBASE', timeout: 15000, retries: 3, answered, failed });
    });
    storage.delete(name);
  } catch (failure) {
    if (isFirstTry) showFailedRequest(failure as FailedRequest);
  }
}

/** Each order and each part of a basket by its path, so that what the account has already stays. */
function copiesOf(tree: object, root: string): Record<string, unknown> {
  const copies: Record<string, unknown> = {};
  for (const [host, apps] of recordsIn(tree))
    for (const [app, { orders, basket }] of recordsIn(apps)) {
      const path = `${root}/${host}/${app}`;
      for (const [offer, groups] of recordsIn(orders))
        for (const [group, rows] of recordsIn(groups))
          for (const [id, row] of recordsIn(rows)) copies[`${path}/orders/${offer}/${group}/${id}`] = row;
      for (const [offer, entries] of recordsIn(basket))
        for (const [id, entry] of recordsIn(entries)) copies[`${path}/basket/${offer}/${id}`] = entry;
    }
  return copies;
}

/** Marks of the last change stand beside the records, and small ids make a list with empty slots. */
const recordsIn = (node: unknown): [string, any][] =>
  Object.entries(node ?? {}).filter(([, value]) => typeof value === 'object' && value !== null);

function readTree(path: string): Promise<object | null> {
  const tree = new Promise<object | null>((done, failed) => readValue(path, 'once', done, failed));
  return within(PATIENCE, tree);
}

async function write(values: Record<string, unknown>): Promise<void> {
  if (!Object.keys(values).length) return;
  await within(PATIENCE, new Promise((done, failed) => new Database().expose().multiUpdate(values, done, failed)));
}
