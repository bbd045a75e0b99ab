import { type ShallowRef, shallowRef } from 'vue';
import { hasOwn } from '../../../pure/own';

type Bag = Record<PropertyKey, any>;

/** Each member of an observed object lives in a ref. This one counts the changes of its keys. */
const keysOf = new WeakMap<object, ShallowRef<number>>();

const MUTATORS = ['push', 'pop', 'shift', 'unshift', 'splice', 'sort', 'reverse'] as const;

/**
 * Makes a plain object or list reactive in place: content rows are shared by many instances and by plain code, which
 * simply assigns their members. What they hold becomes reactive when it is first read.
 */
export function observe<T>(value: T): T {
  if (!isObservable(value) || keysOf.has(value)) return value;
  keysOf.set(value, shallowRef(0));
  if (Array.isArray(value)) followMutators(value);
  else for (const key of Object.keys(value)) link(value, key);
  return value;
}

/** Keeps an object and all that it holds from being observed: whoever reads large data that nobody shows would pay for it. */
export const unobserved = <T>(value: T): T => Object.preventExtensions(value);

function isObservable(value: unknown): value is Bag {
  if (typeof value !== 'object' || value === null || !Object.isExtensible(value)) return false;
  return Array.isArray(value) || [Object.prototype, null].includes(Object.getPrototypeOf(value));
}

/** From now on instances follow the member. Whoever reads it also follows the keys of what it holds. */
function link(target: Bag, key: string): void {
  const member = shallowRef(target[key]);
  Object.defineProperty(target, key, {
    configurable: true,
    enumerable: true,
    get() {
      const { value } = member;
      if (typeof value === 'object' && value !== null) void keysOf.get(observe(value))?.value;
      return value;
    },
    set(value) {
      member.value = value;
    },
  });
}

function followMutators(list: any[]): void {
  for (const name of MUTATORS) {
    const change = (...args: unknown[]): unknown => {
      countChange(list);
      return (Array.prototype[name] as (...given: unknown[]) => unknown).apply(list, args);
    };
    Object.defineProperty(list, name, { value: change, configurable: true, writable: true });
  }
}

function countChange(target: object): void {
  const keys = keysOf.get(target);
  if (keys) keys.value++;
}

/** Assigns a member that may be new, which instances can't notice by themselves. */
export function set(target: Bag, key: string, value: unknown): void {
  const isNew = !hasOwn(target, key);
  target[key] = value;
  if (!isNew || !keysOf.has(target)) return;
  if (!Array.isArray(target)) link(target, key);
  countChange(target);
}

export function del(target: Bag, key: string): void {
  const member = keysOf.has(target) ? Object.getOwnPropertyDescriptor(target, key) : undefined;
  delete target[key];
  member?.set?.(Symbol()); // differs from all it held, so that those who follow the member itself look again
  countChange(target);
}
