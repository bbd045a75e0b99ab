import { randomBytes } from 'node:crypto';
import type { App } from './apps';

/** Somebody whom a business lets in: staff, or a guest who lives in one of its rooms. */
export interface Person {
  /** "station", or the guest's room. */
  type: string;
  username: string;
  password: string;
  displayName?: string;
  /** Opens a station without a password. */
  accessToken?: string;
  /** The same, mailed to somebody. */
  mailCode?: string;
  station?: number;
  permissions?: string[];
  /** Comma list. */
  buildings: string;
  /** How this person has arranged the tables, as JSON text. */
  layouts?: string;
}

export interface Session {
  token1: string;
  token2: string;
  app: App;
  person: Person;
  /** When a guest leaves, in seconds. */
  checkOut: number;
  /** Count of order changes that this session has been told of. */
  seenOrders: number;
}

const THREE_DAYS = 3 * 24 * 3600;

export const isStaff = ({ person }: Session): boolean => person.type === 'station';

export function openSession(sessions: Session[], app: App, person: Person): Session {
  const [token1, token2] = [randomBytes(24).toString('hex'), randomBytes(24).toString('hex')];
  const checkOut = Math.floor(Date.now() / 1000) + THREE_DAYS;
  const session = { token1, token2, app, person, checkOut, seenOrders: app.orderChanges };
  sessions.push(session);
  return session;
}
