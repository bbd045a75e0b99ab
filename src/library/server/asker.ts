import type { AuthMode } from '../../types/request';
import { notePerson } from '../core/stored-session';
import { isSessionMode } from './authentication';

/** In whose name something is asked. A guest without a name stays who they are. */
export interface Asker {
  /** Whether the page goes with them, as it does with the session that it shows. That of a customer lives on. */
  takesPageAlong(): boolean;
  /** Whether a further attempt would go out in the same name. */
  isThere(): boolean;
  /** Whether they would get the reply. A temporary user who has signed in is still the same guest. */
  isListening(): boolean;
}

export function askerOf(mode: AuthMode): Asker {
  if (isSessionMode(mode)) {
    const isThere = notePerson();
    const { polling } = vrel.app;
    const { session } = polling;
    // A guest's page beside a station lives on, and so does one in which somebody else has logged in since.
    const takesPageAlong = (): boolean => !!session && ['', session].includes(polling.session);
    return { takesPageAlong, isThere, isListening: isThere };
  }
  const { auth } = vrel.firebase;
  const uid = mode === 'FIREBASE' && auth.user?.uid;
  const hadAccount = auth.isRealUser();
  const isThere = (): boolean => !uid || uid === auth.user?.uid;
  return { takesPageAlong: () => false, isThere, isListening: () => isThere() || (!hadAccount && auth.isRealUser()) };
}
