import { PACKAGE_PREFIX } from '../../src/pure/deployment';

export const packageId = ({ key }: { key: string }): string => PACKAGE_PREFIX + key;

/** A host or a package id as a key of the realtime database. */
export const asKey = (name: string): string => name.replaceAll('.', '_');

/** Sign-in addresses end with the app's package id, so that one address can have an account in each app. */
export const signInAddress = (app: { key: string }, address: string): string => `${address}.${packageId(app)}`;

/** The address and the app key of a sign-in address. */
export function splitAddress(email: string): { address: string; key: string } {
  const [address, key = ''] = email.split(`.${PACKAGE_PREFIX}`);
  return { address, key };
}
