import { createStore, delMany, entries, get, keys, setMany, update } from 'idb-keyval';
import { parseJson } from '../../../pure/json';
import { inTime } from '../../core/in-time';
import { storage } from '../../core/storage';

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  text: ArrayBuffer;
}

const database = createStore('vrel-secrets', 'secrets');
/** Names the key that opens all secrets. These have texts as names. */
const LOCK = 0;
/** Notes what is to be forgotten until the database has done so, which may be at the next start. */
const FORGOTTEN = 'localUser.forgotten';

const known = new Map<string, string>();
let work = Promise.resolve();

/**
 * Passwords and tokens of this device's customers. The browser keeps them encrypted, with a key that it uses for the
 * page but never hands out. Memory holds them too: once they are loaded, reading needs no waiting. Callers go on
 * without a database that is late; it does its work when it can.
 */
export const secrets = {
  /** Stores what waits, and reads what is stored, also by other windows of the app. */
  load(callback?: () => void): void {
    const loaded = inTurn(async () => {
      for (const [name, text] of await readAll()) if (!known.has(name) && !isForgotten(name)) known.set(name, text);
    });
    inTime(loaded).then(() => callback?.());
  },

  get(name: string): string {
    return known.get(name) ?? '';
  },

  set(name: string, text: string): void {
    known.set(name, text);
    inTurn(() => write({ [name]: text }));
  },

  /**
   * Sets secrets that belong together, unless the first of them is there. Should it turn up only in the database, which
   * was late, that stays as it is: the new ones last as long as the page, and `kept` is not called.
   */
  add(texts: Record<string, string>, kept: () => void): void {
    const [first] = Object.keys(texts);
    if (known.has(first)) return;
    for (const [name, text] of Object.entries(texts)) known.set(name, text);
    inTurn(async () => {
      if ((await readAll()).has(first)) return;
      await write(texts);
      if (known.get(first) === texts[first]) kept();
    });
  },

  /** Deletes every secret whose name contains one of the parts. */
  forget(parts: string[], callback?: () => void): void {
    storage.set(FORGOTTEN, JSON.stringify([...new Set([...forgotten(), ...parts])]));
    for (const name of known.keys()) if (parts.some((part) => name.includes(part))) known.delete(name);
    secrets.load(callback);
  },
};

const forgotten = (): string[] => Object.values(parseJson(storage.get(FORGOTTEN)));
const isForgotten = (name: unknown): boolean =>
  typeof name === 'string' && forgotten().some((part) => name.includes(part));

/** One step after the other, or an older value could win. Without a database secrets last as long as the page. */
function inTurn(step: () => Promise<void>): Promise<void> {
  work = work
    .then(deleteForgotten)
    .then(step)
    .catch((error) => console.warn('The store of secrets failed.', error));
  return work;
}

async function deleteForgotten(): Promise<void> {
  const note = storage.get(FORGOTTEN);
  if (!note) return;
  await delMany((await keys(database)).filter(isForgotten), database);
  if (storage.get(FORGOTTEN) === note) storage.delete(FORGOTTEN);
}

/** What can't be opened any more is as good as gone. */
async function readAll(): Promise<Map<string, string>> {
  const stored = new Map(await entries<string | number, any>(database));
  const lock = stored.get(LOCK);
  stored.delete(LOCK);
  const texts = new Map<string, string>();
  for (const [name, sealed] of stored) {
    const text = await unseal(sealed, lock).catch(() => '');
    if (text) texts.set(String(name), text);
  }
  return texts;
}

/** Leaves out what was replaced or forgotten while it waited. */
async function write(texts: Record<string, string>): Promise<void> {
  const lock = await openLock();
  const sealed: [string, Sealed][] = [];
  for (const [name, text] of Object.entries(texts))
    if (known.get(name) === text) sealed.push([name, await seal(text, lock)]);
  await setMany(sealed, database);
}

async function openLock(): Promise<CryptoKey> {
  const stored = await get<CryptoKey>(LOCK, database);
  if (stored) return stored;
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  // Another window may have been faster.
  await update<CryptoKey>(LOCK, (other) => other ?? fresh, database);
  return (await get<CryptoKey>(LOCK, database)) ?? fresh;
}

async function seal(text: string, lock: CryptoKey): Promise<Sealed> {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  return { iv, text: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, lock, new TextEncoder().encode(text)) };
}

async function unseal({ iv, text }: Sealed, lock: CryptoKey): Promise<string> {
  return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, lock, text));
}
