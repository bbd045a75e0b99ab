import { watch, watchEffect } from 'vue';
import { observe } from './observe';

/** Does the work now, and again whenever something that it read from the record changes. Returns what ends this. */
export function follow<Data extends object>(data: Data, work: (data: Data) => void): () => void {
  observe(data);
  return watchEffect(() => work(data));
}

/** Tells after each change of a record's members, also of a new one. Returns what ends this. */
export function whenChanged(data: object, changed: () => void): () => void {
  const holder = observe({ data });
  return watch(() => Object.values(holder.data), changed);
}
