import { auth } from '../../../library/identity/auth';

/** A step for the next login, and the name under which it stands in `callbacks.loggedIn`. */
export type LoginHook = [name: string, step: () => void];

/**
 * Sets the hook, and returns what drops it again. An attempt that fails or is given up must do so: else its step runs
 * for whoever signs in next.
 */
export function ownHook(hook?: LoginHook): () => void {
  if (!hook) return () => {};
  const [name, step] = hook;
  auth.callbacks.loggedIn[name] = step;
  return () => {
    if (auth.callbacks.loggedIn[name] === step) delete auth.callbacks.loggedIn[name];
  };
}

/** The same for a step that needs an account: a guest who becomes a temporary user meanwhile doesn't use it up. */
export function accountHook(hook?: LoginHook): () => void {
  if (!hook) return () => {};
  const [name, step] = hook;
  let drop: () => void;
  const wait = (): void => {
    drop = ownHook([name, () => (auth.isRealUser() ? step() : wait())]);
  };
  wait();
  return () => drop();
}
