import type { AuthMode } from '../../types/request';
import { notePerson } from '../core/stored-session';

/** In whose name something is asked. A guest without a name stays who they are. */
export interface Asker {
  /** Of staff, or of a guest who is checked in: when it ends, the page goes too. That of a customer lives on. */
  hasSession: boolean;
  /** Whether a further attempt would go out in the same name. */
  isThere(): boolean;
  /** Whether they would get the reply. A temporary user who has signed in is still the same guest. */
  isListening(): boolean;
}

export function askerOf(mode: AuthMode): Asker {
  if (mode === 'kesto-token' || mode === 'QK_AUTH') {
    const isThere = notePerson();
    return { hasSession: true, isThere, isListening: isThere };
  }
  const { auth } = vrel.firebase;
  const uid = mode === 'FIREBASE' && auth.user?.uid;
  const hadAccount = auth.isRealUser();
  const isThere = (): boolean => !uid || uid === auth.user?.uid;
  return { hasSession: false, isThere, isListening: () => isThere() || (!hadAccount && auth.isRealUser()) };
}
