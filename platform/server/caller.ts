import { isServerToken } from '../business/customers';
import { isStaff, type Session } from '../business/sessions';
import { Failure } from '../hosted/failure';
import type { Call } from './call';

export interface Caller {
  /** The uid of a customer. */
  customer?: string;
  /** Staff, or a checked-in guest. */
  session?: Session;
}

/** The client may send keys of several kinds. Login tokens win over a customer's. Keys that have ended open nothing. */
export function callerOf(call: Call): Caller {
  const { state, headers } = call;
  // Nobody here gives out the older station keys.
  if (headers['x-kesto-token1'] || headers['qk-auth']) {
    const session = findSession(call);
    if (!session) throw new Failure(401, 'Please log in');
    return { session };
  }
  const token = headers.authorization?.replace(/^Bearer ?/, '');
  if (!token) return {};
  const customer = String(headers['x-qk-uid']);
  if (!isServerToken(state, customer, token)) throw new Failure(401, 'Please sign in again');
  return { customer };
}

/** For those who say in their reply that a login has ended. */
export function findSession({ state, headers, app }: Call): Session | undefined {
  const [token1, token2] = [headers['x-kesto-token1'], headers['x-kesto-token2']];
  return state.sessions.find(
    (session) => session.app === app && session.token1 === token1 && session.token2 === token2,
  );
}

export function customerOf(call: Call): string {
  const { customer } = callerOf(call);
  if (!customer) throw new Failure(401, 'Please sign in');
  return customer;
}

export function sessionOf(call: Call): Session {
  const { session } = callerOf(call);
  if (!session) throw new Failure(401, 'Please log in');
  return session;
}

/** For those who also answer others. */
export function isOfStaff(call: Call): boolean {
  const session = findSession(call);
  return !!session && isStaff(session);
}

export function staffOf(call: Call, permission?: string): Session {
  const session = sessionOf(call);
  if (!isStaff(session) || (permission && !session.person.permissions?.includes(permission)))
    throw new Failure(403, 'You are not allowed to do this');
  return session;
}
