import { queuePostFlushCb, ReactiveEffect, watchEffect } from 'vue';
import { observe, readAll } from './observe';

/** Does the work now, and again whenever something that it read from the record changes. Returns what ends this. */
export function follow<Data extends object>(data: Data, work: (data: Data) => void): () => void {
  observe(data);
  return watchEffect(() => work(data));
}

/**
 * Tells after each change of the members of one of these rows, also of a new member. Returns what ends this. Lists follow
 * hundreds of rows, for which Vue's own watchers take long.
 */
export function whenChanged(rows: Record<string, object>, id: string, changed: () => void): () => void {
  observe(rows);
  const effect = new ReactiveEffect(() => readAll(rows[id]));
  const tell = (): void => {
    if (!effect.dirty) return; // it has ended, or has told of this change
    effect.run();
    changed();
  };
  // A failure in Vue's queue would stop it for good. Queued anew each time, changes that `changed` makes are told too.
  effect.scheduler = () => queuePostFlushCb(() => vrel.try(tell, console.error));
  effect.run();
  return () => effect.stop();
}
