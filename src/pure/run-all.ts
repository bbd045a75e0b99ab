import type { Unset } from './nothing';

type Hook = (() => unknown) | Unset;

/** Runs what plug-ins have registered for a moment. One that fails must not keep the others, and the app, from going on. */
export function runAll(hooks: Iterable<Hook>): void {
  for (const hook of hooks) if (hook) guarded(hook);
}

/** What a plug-in's function answers. One that fails answers nothing. */
export function guarded<Answer>(hook: () => Answer): Answer | undefined {
  try {
    return hook();
  } catch (error) {
    console.error('A plug-in fails.', error);
    return undefined;
  }
}

/**
 * Runs hooks that may wait for the user, each when the one before calls `next`; `retry` runs the same one again. One
 * that throws is passed over, and a second `next` does nothing.
 */
export function runInTurn<Waiting>(
  hooks: Waiting[],
  run: (hook: Waiting, next: () => void, retry: () => void) => void,
  done: () => void,
): void {
  if (!hooks.length) {
    done();
    return;
  }
  const [hook, ...later] = hooks;
  let isOver = false;
  const next = (): void => {
    if (isOver) return;
    isOver = true;
    runInTurn(later, run, done);
  };
  const attempt = (): void => {
    try {
      run(hook, next, attempt);
    } catch (error) {
      console.error('A plug-in fails.', error);
      next();
    }
  };
  attempt();
}
