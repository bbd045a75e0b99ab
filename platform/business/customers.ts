import { createHash } from 'node:crypto';
import type { State } from '../state';
import type { App } from './apps';
import type { Row } from './content';
import { packageId } from './names';

/**
 * A customer's key to all cloud hosts. It is worked out from the uid, so that a customer who is signed in on some page
 * outlives a restart of the platform.
 */
export const serverToken = (uid: string): string => createHash('sha256').update(`server token of ${uid}`).digest('hex');

export function isServerToken({ deletedCustomers }: State, uid: string, token: string): boolean {
  return token === serverToken(uid) && !deletedCustomers.has(uid);
}

/** Registered customers have an account; temporary ones are known to their cloud host only. */
const rootOf = ({ hosted }: State, uid: string): string => (hosted.accounts.find(uid) ? 'user_data' : 'temp_user_data');

/** Where the hosted service keeps something of a customer: "profiles" or "orders". */
export const pathOf = (state: State, uid: string, kind: string): string => `${rootOf(state, uid)}/${kind}/${uid}`;

export const profileOf = (state: State, uid: string): Row =>
  state.hosted.database.read(`${pathOf(state, uid, 'profiles')}/data`) ?? {};

/** Sign-in addresses end with the app's package id, so that one address can have an account in each app. */
export const signInAddress = (app: App, address: string): string => `${address}.${packageId(app)}`;

/** A registered customer of the demo. */
export function addCustomer({ hosted }: State, app: App, uid: string, customer: Row): void {
  const { account, password, emailVerified, profile } = customer;
  const email = signInAddress(app, account);
  hosted.accounts.create({ uid, email, password, emailVerified, displayName: profile.displayName });
  hosted.database.write(`user_data/profiles/${uid}`, { data: profile });
}
