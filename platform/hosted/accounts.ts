import { randomUUID } from 'node:crypto';
import { Failure } from './failure';
import { makeToken, readToken } from './tokens';

export interface Account {
  uid: string;
  /** In lower case, with the suffix of its app. */
  email?: string;
  emailVerified: boolean;
  password?: string;
  displayName?: string;
  photoURL?: string;
  /** Who the person is at other providers. */
  identities: Identity[];
  /** In milliseconds. */
  createdAt: number;
  lastLoginAt: number;
}

export interface Identity {
  providerId: string;
  rawId: string;
  email?: string;
  displayName?: string;
  photoUrl?: string;
}

/** The registered customers. What is wrong with a value is said in the words of the accounts protocol. */
export class Accounts {
  readonly #accounts = new Map<string, Account>();

  create(values: Partial<Account>): Account {
    const now = Date.now();
    const account = { uid: newUid(), emailVerified: false, identities: [], createdAt: now, lastLoginAt: now };
    return this.#store(account, values);
  }

  find(uid: unknown): Account | undefined {
    return this.#accounts.get(String(uid));
  }

  findByEmail(email: string): Account | undefined {
    return [...this.#accounts.values()].find((account) => account.email === email.toLowerCase());
  }

  findByIdentity({ providerId, rawId }: Identity): Account | undefined {
    const isIt = (identity: Identity) => identity.providerId === providerId && identity.rawId === rawId;
    return [...this.#accounts.values()].find(({ identities }) => identities.some(isIt));
  }

  /** Changes the given values and keeps the others. */
  update(uid: string, values: Partial<Account>): Account {
    const account = this.find(uid);
    if (!account) throw new Failure(400, 'USER_NOT_FOUND');
    return this.#store(account, values);
  }

  delete(uid: string): void {
    this.#accounts.delete(uid);
  }

  clear(): void {
    this.#accounts.clear();
  }

  /** A token with which a client signs in as this customer; an account that is missing is then made. */
  customToken(uid: string): string {
    return makeToken({ uid });
  }

  /** The uid for which an ID token was made, while it holds. As in the field, it outlives a deletion of the account. */
  verify(idToken: unknown): string | undefined {
    const { user_id, exp } = readToken(idToken);
    return typeof user_id === 'string' && exp ? user_id : undefined;
  }

  #store(account: Account, values: Partial<Account>): Account {
    const email = values.email === undefined ? account.email : validEmail(values.email);
    const isTaken = email !== account.email && this.findByEmail(email ?? '');
    if (isTaken) throw new Failure(400, 'EMAIL_EXISTS');
    if (values.password !== undefined && values.password.length < 6)
      throw new Failure(400, 'WEAK_PASSWORD : Password should be at least 6 characters');
    const stored = { ...account, ...values, email };
    this.#accounts.set(stored.uid, stored);
    return stored;
  }
}

/** The address as accounts hold it. */
export function validEmail(email: string): string {
  if (!/^[^\s@]+@[^\s@]+$/.test(email)) throw new Failure(400, 'INVALID_EMAIL');
  return email.toLowerCase();
}

const newUid = (): string => randomUUID().replaceAll('-', '').slice(0, 28);
