import type firebase from 'firebase/compat/app';
import { isUnset, type Unset } from '../../pure/nothing';
import { deferredScripts } from '../core/deferred-scripts';
import { data } from './data';

type Reference = firebase.database.Reference;
type Snapshot = firebase.database.DataSnapshot;
type Event = firebase.database.EventType;
/** Only the root of the database has no key, and nobody reads that. */
type Delivery = (key: string, value: any, snapshot: Snapshot) => void;
type Written = ((key: string | null, data: any) => void) | Unset;
/** Only the app's own callers ask for it. Plug-ins learn of success alone. */
type Failed = ((error: Error) => void) | Unset;
type Row = Record<string, any> & { _key: string };

/**
 * Reads, writes and listens in the realtime database. An instance is locked until `expose`, and again as soon as an
 * operation has begun, so that no call goes out by accident. Reads wait for the service's client; writes fetch it at once.
 */
export class Database {
  protected = true;
  ref_set?: string;

  get fb(): firebase.app.App {
    return vrel.firebase.init();
  }

  protect(): void {
    this.protected = true;
  }

  expose(): this {
    this.protected = false;
    return this;
  }

  isProtected(): void {
    if (this.protected) throw new Error('FireBase is protected!');
  }

  /** Makes missing values and functions null, which deletes them in the database. Changes the given object itself. */
  prepare<T>(value: T): T {
    if (typeof value !== 'object' || value === null) return value;
    const members = value as Record<string, any>;
    for (const [key, member] of Object.entries(members))
      members[key] = typeof member === 'function' ? null : this.prepare(member ?? null);
    return value;
  }

  create(path: string, values: any, callback?: Written, failed?: Failed): void {
    const reference = this.#open().ref(path);
    reference.set(this.prepare(values)).then(() => written(reference, values, callback), failed || ignore);
  }

  /** Adds a child under a key of its own. Its reference can be used at once. */
  push(path: string | null | undefined, values: any, callback?: Written, failed?: Failed): Reference {
    const child = this.#open()
      .ref(path || this.ref_set)
      .push(this.prepare(values));
    child.then(() => written(child, values, callback), failed || ignore);
    return child;
  }

  update(
    path: string,
    children: object,
    callback?: ((result: any) => void) | Unset,
    returnReference = false,
    failed?: Failed,
  ): Reference | undefined {
    const reference = this.#open().ref(path);
    vrel.log(`-> $FB update:${told(path)}`);
    reference.update(this.prepare(children)).then(updated(callback), failed || ignore);
    return returnReference ? reference : undefined;
  }

  /** Writes values by their paths, all or none. */
  multiUpdate(values: Record<string, any>, callback?: ((result: any) => void) | Unset, failed?: Failed): void {
    const root = this.#open().ref();
    vrel.log('-> $FB multiUpdate:');
    root.update(this.prepare(values)).then(updated(callback), failed || ignore);
  }

  remove(path: string, callback?: (() => void) | Unset, failed?: Failed): void {
    this.#open()
      .ref(path)
      .remove()
      .then(() => callback && callback(), failed || ignore);
  }

  /** Reads once, or with the mode "on" now and after each change. A path has one listener: a later one replaces it. */
  get(
    path: string,
    mode?: 'on' | 'once' | '',
    event?: Event | Unset,
    callback?: Delivery | Unset,
    failed?: Failed,
  ): void {
    const name = event || 'value';
    vrel.log(`-> $FB get:${told(path)} (${mode}) (${name})`);
    this.#use();
    const deliver = (snapshot: Snapshot): void => {
      vrel.log(`Got Value for ref: ${told(path)}`);
      if (callback) callback(snapshot.key as string, snapshot.val(), snapshot);
    };
    if (mode === 'on') {
      listen(path, name, deliver, failed);
      return;
    }
    // A waiting `once` would be dropped when somebody stops listening at the path.
    const read = (reference: Reference): Promise<Snapshot> =>
      name === 'value' ? reference.get() : reference.once(name);
    withReference(path, (reference) => read(reference).then(deliver, failed || ignore), failed);
  }

  /**
   * Reads some children in the order of a field. `start` is a value of that field, or what the callback got as `next`:
   * the last row, behind which the reading goes on. `next` is "zero" when nothing came.
   */
  getWithLimitations(
    path: string,
    field: string,
    start: number | Row,
    limit: number,
    callback: (key: string | null, rows: Row[], snapshot: Snapshot, next: Row | 'zero') => void,
  ): void {
    const isFirst = typeof start !== 'object';
    vrel.log(`getWithLimitations startAt:${isFirst ? start : start._key} limitToFirst:${limit}`);
    this.#use();
    const deliver = (snapshot: Snapshot): void => {
      const rows: Row[] = [];
      snapshot.forEach((row) => void rows.push({ ...row.val(), _key: row.key }));
      const next = rows[rows.length - 1] ?? 'zero';
      callback(
        snapshot.key,
        rows.sort((a, b) => a[field] - b[field]),
        snapshot,
        next,
      );
    };
    deferredScripts.fetch('client'); // somebody looks at a list that waits for these rows
    withReference(path, (reference) => {
      const children = reference.orderByChild(field);
      const range = isFirst ? children.startAt(start) : children.startAfter(start[field], start._key);
      range.limitToFirst(limit).get().then(deliver, ignore);
    });
  }

  exists(path: string, found: (snapshot: Snapshot) => void, missing: () => void): void {
    this.get(path, 'once', 'value', (_key, _value, snapshot) => (snapshot.exists() ? found(snapshot) : missing()));
  }

  /** For plug-ins. */
  setRef(path: string): void {
    this.ref_set = path;
  }

  on(event: Event, callback: (snapshot: Snapshot) => void): void {
    if (isUnset(this.ref_set)) throw new Error('REF NOT SET!');
    this.expose().get(this.ref_set, 'on', event, (_key, _value, snapshot) => callback(snapshot));
  }

  off(path: string): void {
    vrel.try(() => data.listeners[path].off());
    delete data.listeners[path];
  }

  /** The database, for one operation. It locks first: the client throws at once when it can't use a path or a value. */
  #open(): firebase.database.Database {
    this.#use();
    return this.fb.database();
  }

  #use(): void {
    this.isProtected();
    this.protect();
  }
}

/** The app's own way to read the value at a path: once, or now and after each change. */
export function readValue(path: string, mode: 'on' | 'once', use: (value: any) => void, failed?: Failed): void {
  new vrel.firebase.database().expose().get(path, mode, 'value', (_key, value) => use(value), failed);
}

export const stopReading = (path: string): void => new vrel.firebase.database().off(path);

const ignore = (): void => {};

/** A one-off path is its own password: whoever knows it may read and answer there. */
const told = (path: string): string => String(path).replace(/^(testdata\/\w{10})\/\w{30}\/\w{10}/, '$1/…');

function written({ key }: Reference, values: any, callback?: Written): void {
  data.lastID = key;
  if (callback) callback(key, values);
}

const updated =
  (callback?: ((result: any) => void) | Unset) =>
  (result: unknown): void => {
    vrel.log('$FB updated result:', result);
    if (callback) callback(result);
  };

/** What the client throws reaches the caller, or `failed` when the caller has gone on meanwhile. */
function withReference(path: string, use: (reference: Reference) => void, failed?: Failed): void {
  const step = (): void => use(vrel.firebase.init().database().ref(path));
  const isLate = !deferredScripts.isThere('client');
  deferredScripts.when('client', isLate ? () => vrel.try(step, failed || console.error) : step);
}

function listen(path: string, event: Event, deliver: (snapshot: Snapshot) => void, failed?: Failed): void {
  const { listeners } = data;
  vrel.try(() => listeners[path].off());
  // Keeps the place until the client is there, so that the listener can be ended or replaced like any other.
  const place = { off: () => delete listeners[path] };
  listeners[path] = place;
  const start = (reference: Reference): void => {
    if (listeners[path] !== place) return;
    listeners[path] = reference;
    const isLive = (): boolean => listeners[path] === reference;
    // The client calls back inside the call when it holds the value already. Callers count on a later turn.
    reference.on(event, (snapshot) => queueMicrotask(() => isLive() && deliver(snapshot)), failed || ignore);
  };
  withReference(path, start, failed);
}
