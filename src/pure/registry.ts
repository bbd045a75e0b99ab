import type { Registries } from '../types/registries';
import { createDeepObject } from './deep-object';
import { eachListed } from './each-listed';
import { own } from './own';

type Keyed = {
  [Name in keyof Registries]: Registries[Name] extends Record<string, infer Entry> ? Entry : never;
};
type Listed = { [Name in keyof Registries]: Registries[Name] extends (infer Entry)[] ? Entry : never };

/** The one argument that is stored, or the arguments that become the members of a record. */
type Arguments<Entry, Members extends unknown[]> = Members extends [] ? [entry: Entry] : Values<Entry, Members>;

/** All that follow a member which may be missing may be missing too. */
type Values<Entry, Members extends unknown[]> = Members extends [infer First extends keyof Entry, ...infer Rest]
  ? undefined extends Entry[First]
    ? Partial<[Entry[First], ...Values<Entry, Rest>]>
    : [Entry[First], ...Values<Entry, Rest>]
  : [];

/** A registry of the page, or a table inside it, to write into. It comes into being with its first entry. */
export function registry(name: string, ...keys: string[]): Record<string, any> {
  return createDeepObject(window, [name, ...keys]);
}

/** What a registry holds under these keys, if anything. The keys may come from a server or from another device. */
export function registered(name: keyof Registries, ...keys: string[]): any {
  return keys.reduce<any>(own, window[name]);
}

/** Walks a registry as `eachListed` does. */
export function eachRegistered<Name extends keyof Registries, Made>(
  name: Name,
  use: (entry: NonNullable<Keyed[Name] | Listed[Name]>, key: string) => Made,
) {
  return eachListed(window[name] as Record<string, Keyed[Name] | Listed[Name]>, name, use);
}

/** Makes the function that stores an entry under a key, in place of an earlier one. */
export function byKey<Name extends keyof Registries, Members extends (keyof Keyed[Name])[]>(
  name: Name,
  ...members: Members
): (key: string, ...values: Arguments<Keyed[Name], Members>) => void {
  return (key, ...values) => {
    registry(name)[key] = members.length
      ? Object.fromEntries(members.map((member, index) => [member, values[index]]))
      : values[0];
  };
}

/** A list of the page to add to. It comes into being when it is first needed. */
export function registryList(name: string): any[] {
  const page = window as Record<string, any>;
  page[name] ??= [];
  return page[name];
}

/** Makes the function that adds an entry to a list. */
export function toList<Name extends keyof Registries>(name: Name): (entry: Listed[Name]) => void {
  return (entry) => {
    registryList(name).push(entry);
  };
}
