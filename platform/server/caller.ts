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

/** The client may send keys of several kinds. Login tokens win over a customer's. */
export function callerOf({ state, headers, app }: Call): Caller {
  const [token1, token2] = [headers['x-kesto-token1'], headers['x-kesto-token2']];
  // Nobody here gives out the older station keys, so they open nothing.
  if (token1 || headers['qk-auth'])
    return { session: state.sessions.find((s) => s.app === app && s.token1 === token1 && s.token2 === token2) };
  const token = headers.authorization?.replace(/^Bearer ?/, '');
  if (!token) return {};
  const customer = String(headers['x-qk-uid']);
  if (!isServerToken(state, customer, token)) throw new Failure(401, 'Please sign in again');
  return { customer };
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

export function staffOf(call: Call, permission?: string): Session {
  const session = sessionOf(call);
  if (!isStaff(session) || (permission && !session.person.permissions?.includes(permission)))
    throw new Failure(403, 'You are not allowed to do this');
  return session;
}
