import { watch, watchEffect } from 'vue';
import { observe } from './observe';

/** Does the work now, and again whenever something that it read from the record changes. Returns what ends this. */
export function follow<Data extends object>(data: Data, work: (data: Data) => void): () => void {
  observe(data);
  return watchEffect(() => work(data));
}

/** Tells after each change of the members of one of these rows, also of a new member. Returns what ends this. */
export function whenChanged(rows: Record<string, object>, id: string, changed: () => void): () => void {
  observe(rows);
  return watch(() => Object.values(rows[id]), changed);
}
