import { createStore, delMany, entries, get, set, update } from 'idb-keyval';

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  text: ArrayBuffer;
}

const database = createStore('vrel-secrets', 'secrets');
/** Names the key that opens all secrets. These have texts as names. */
const LOCK = 0;

const known = new Map<string, string>();
let work = Promise.resolve();

/**
 * Passwords and tokens of this device's customers. The browser keeps them encrypted, with a key that it uses for the
 * page but never hands out. Memory holds them too: once they are loaded, reading needs no waiting.
 */
export const secrets = {
  /** Reads what is stored, also by other windows of the app. */
  load(callback: () => void): void {
    inTurn(async () => {
      const stored = new Map(await entries<string | number, any>(database));
      const lock = stored.get(LOCK);
      stored.delete(LOCK);
      for (const [name, sealed] of stored) {
        const text = await unseal(sealed, lock);
        if (!known.has(String(name))) known.set(String(name), text);
      }
    }).then(callback);
  },

  get(name: string): string {
    return known.get(name) ?? '';
  },

  set(name: string, text: string): void {
    known.set(name, text);
    inTurn(async () => set(name, await seal(text, await openLock()), database));
  },

  /** Deletes every secret whose name contains one of the parts. */
  forget(parts: string[], callback?: () => void): void {
    const isMeant = (name: unknown): boolean => parts.some((part) => String(name).includes(part));
    inTurn(async () => {
      for (const name of [...known.keys()].filter(isMeant)) known.delete(name);
      const stored = await entries<string | number, unknown>(database);
      await delMany(stored.map(([name]) => name).filter(isMeant), database);
    }).then(callback);
  },
};

/** One step after the other, or an older value could win. Without a database secrets last as long as the page. */
function inTurn(step: () => Promise<void>): Promise<void> {
  work = work.then(step).catch((error) => console.warn('The store of secrets failed.', error));
  return work;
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
