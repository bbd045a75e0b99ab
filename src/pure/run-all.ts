import type { Unset } from './nothing';

type Hook = (() => unknown) | Unset;

/** Runs what plug-ins have registered for a moment. One that fails must not keep the others, and the app, from going on. */
export function runAll(hooks: Iterable<Hook>): void {
  for (const hook of hooks) {
    if (!hook) continue;
    try {
      hook();
    } catch (error) {
      console.error('A plug-in fails.', error);
    }
  }
}
