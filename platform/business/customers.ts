import { createHash, randomBytes } from 'node:crypto';
import { hasOwn, own } from '../../src/pure/own';
import type { State } from '../state';
import type { App } from './apps';
import type { Row } from './content';
import { signInAddress, splitAddress } from './names';

/**
 * A customer's key to all cloud hosts. It is worked out from the uid, so that a customer who is signed in on some page
 * outlives a restart of the platform.
 */
export const serverToken = (uid: string): string => createHash('sha256').update(`server token of ${uid}`).digest('hex');

export function isServerToken({ deletedCustomers }: State, uid: string, token: string): boolean {
  return token === serverToken(uid) && !deletedCustomers.has(uid);
}

/** Where the hosted service keeps something of a customer. Registered ones have an account, temporary ones have none. */
export function pathOf({ hosted }: State, uid: string, kind: 'profiles' | 'orders'): string {
  return `${hosted.accounts.find(uid) ? 'user_data' : 'temp_user_data'}/${kind}/${uid}`;
}

const dataPath = (state: State, uid: string): string => `${pathOf(state, uid, 'profiles')}/data`;

export const profileOf = (state: State, uid: string): Row => state.hosted.database.read(dataPath(state, uid)) ?? {};

/** Stores the given members and keeps the others. */
export function updateProfile(state: State, uid: string, values: Row): void {
  state.hosted.database.write(dataPath(state, uid), { ...profileOf(state, uid), ...values });
}

/** The first profile holds what is known from the sign-in. */
export function addProfile(state: State, uid: string): void {
  if (!Object.keys(profileOf(state, uid)).length) updateProfile(state, uid, signInData(state, uid));
}

export function signInData({ hosted, customers }: State, uid: string): Row {
  const { email = own(customers, uid)?.account ?? '', displayName } = hosted.accounts.find(uid) ?? {};
  return { email: splitAddress(email).address, displayName: displayName ?? null };
}

export const isCustomer = ({ hosted, customers }: State, uid: string): boolean =>
  !!hosted.accounts.find(uid) || hasOwn(customers, uid);

/** A registered customer of the demo. */
export function addCustomer(state: State, app: App, uid: string, customer: Row): void {
  const { account, password, emailVerified, profile } = customer;
  const email = signInAddress(app, account);
  state.hosted.accounts.create({ uid, email, password, emailVerified, displayName: profile.displayName });
  updateProfile(state, uid, profile);
}

/** Somebody who orders without an account. */
export function addTemporaryCustomer({ customers }: State, email: string, password: string): string {
  const uid = randomBytes(16).toString('hex');
  customers[uid] = { account: splitAddress(email).address, password };
  return uid;
}

export function deleteCustomer(state: State, uid: string): void {
  state.hosted.database.write(pathOf(state, uid, 'profiles'), null);
  state.hosted.accounts.delete(uid);
  state.deletedCustomers.add(uid);
  delete state.customers[uid];
}

export function passwordOf({ hosted, customers }: State, uid: string): string | undefined {
  const account = hosted.accounts.find(uid);
  return account ? account.password : customers[uid]?.password;
}
