import { follow } from '../../library/content/view/follow';
import { auth } from '../../library/identity/auth';

/** The customer may also log out in another tab, where the next may be in already. Returns what ends the listening. */
export function onLeaving(listener: () => void): () => void {
  let last: string | undefined;
  return follow(auth, ({ user }) => {
    const uid = user && auth.isRealUser() ? user.uid : undefined;
    // Later, or all that the listener reads would be followed too.
    if (last && last !== uid) queueMicrotask(listener);
    last = uid;
  });
}
