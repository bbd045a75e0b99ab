import type { Unset } from '../../pure/nothing';
import { loginTokens, stationKeys } from '../../pure/request-headers';
import type { Addressee, AuthMode } from '../../types/request';
import { storage } from '../core/storage';
import { isHomeOfSession } from '../core/stored-session';
import { tokenizer } from '../device/tokenizer';

/** Staff and checked-in guests may be customers of the app as well: their session then wins, unless the caller names one. */
export function chooseMode(wanted?: AuthMode | Unset, host = fqdn): AuthMode {
  if (wanted) return wanted === 'firebase' ? 'FIREBASE' : wanted;
  const knowsSession = isHomeOfSession(host);
  if (knowsSession && storage.get('x-kesto-token1')) return 'kesto-token';
  if (knowsSession && storage.get('qk_auth')) return 'QK_AUTH';
  return vrel.firebase.auth.user ? 'FIREBASE' : 'NO_AUTHENTICATION';
}

export const isSessionMode = (mode: AuthMode): boolean => mode === 'kesto-token' || mode === 'QK_AUTH';

/** The headers by which both kinds of servers recognise who is calling. */
export function sessionHeaders(mode: AuthMode, token: string, app: Addressee): Record<string, unknown> {
  if (mode === 'kesto-token') return loginTokens();
  if (mode === 'QK_AUTH') return stationKeys();
  const headers = {
    ...appHeaders(app),
    'x-qk-uid': vrel.firebase.auth.user?.uid ?? tokenizer.createRandomId(),
    'x-qk-servertoken': app.serverToken,
  };
  return mode === 'FIREBASE' ? { ...headers, Authorization: `Bearer ${token}` } : headers;
}

/** The app that a question is for, and in a group app the member. */
export const appHeaders = ({ host, member }: Addressee): Record<string, unknown> => ({
  'x-qk-fqdn': host,
  'x-qk-active-hotel': member,
});
