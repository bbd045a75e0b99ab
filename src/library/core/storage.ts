import { deepMerge } from '../../pure/deep-merge';
import { parseJson } from '../../pure/json';
import { plainStore } from '../../pure/plain-store';

/** Only what stands before this mark is read: stored texts of old builds hold their expiry behind it. */
const END = '//:://';

/** Keys that belong to one cloud host, so that apps which share a page origin don't mix them up. */
const hostKey = (key: string): string => (/vrel\.design|%fqdn%:/.test(key) ? `${globalThis.fqdn}:${key}` : key);

/** Texts by key, kept on the device. What the device refuses lasts as long as the page. */
export const storage = {
  get(key: string): string {
    return (plainStore.get(hostKey(key)) ?? '').split(END)[0];
  },

  /** The expiry is accepted for old callers and has no effect. */
  set(key: string, value: unknown, _expiry?: unknown): void {
    try {
      store(key, value);
    } catch (error) {
      console.error('ERR in vrel.storage.set', error);
    }
  },

  delete(key: string): void {
    plainStore.delete(hostKey(key));
  },

  /** Lists what takes up the room, and returns the total in KB. */
  size(): string {
    const kilobytes = (units: number): string => ((units * 2) / 1024).toFixed(2);
    let total = 0;
    for (const key of plainStore.keys()) {
      const value = plainStore.get(key) ?? '';
      total += key.length + value.length;
      console.log('_x:', key);
      console.log(`${key.slice(0, 50)} = ${kilobytes(key.length + value.length)} KB`);
    }
    console.log(`Total = ${kilobytes(total)} KB`);
    return kilobytes(total);
  },

  /** Merges values into the record that is stored as JSON under the key. */
  update(key: string, values: object): void {
    storage.set(key, JSON.stringify(deepMerge({ ...parseJson(storage.get(key)) }, values)));
  },
};

/** Stores the value as text, and throws for callers who must know that it will be gone at the next start. */
export function store(key: string, value: unknown): void {
  if (!plainStore.set(hostKey(key), shielded(String(value)))) throw new Error(`The device has not kept "${key}".`);
}

/** JSON text may hold the end mark in a guest's comment; with its slashes escaped it still reads as the same value. */
function shielded(text: string): string {
  return text.includes(END) && /^\s*[[{"]/.test(text) ? text.split(END).join(END.replace(/\//g, '\\/')) : text;
}
