import { shallowReactive } from 'vue';
import { hasOwn } from '../../../pure/own';

type Bag = Record<PropertyKey, any>;

/** Behind each observed object stands a store that instances follow. Its count under KEYS changes with the keys. */
const KEYS = Symbol('keys');
const stores = new WeakMap<object, Bag>();

const MUTATORS = ['push', 'pop', 'shift', 'unshift', 'splice', 'sort', 'reverse'] as const;

/**
 * Makes a plain object or list reactive in place: content rows are shared by many instances and by plain code, which
 * simply assigns their members. What they hold becomes reactive when it is first read.
 */
export function observe<T>(value: T): T {
  if (!isObservable(value) || stores.has(value)) return value;
  const isList = Array.isArray(value);
  const store: Bag = shallowReactive({ ...(isList ? undefined : value), [KEYS]: 0 });
  stores.set(value, store);
  if (isList) followMutators(value, store);
  else for (const key of Object.keys(value)) link(value, store, key);
  return value;
}

/** Keeps an object and all that it holds from being observed: whoever reads large data that nobody shows would pay for it. */
export const unobserved = <T>(value: T): T => Object.preventExtensions(value);

function isObservable(value: unknown): value is Bag {
  if (typeof value !== 'object' || value === null || !Object.isExtensible(value)) return false;
  return Array.isArray(value) || [Object.prototype, null].includes(Object.getPrototypeOf(value));
}

/** From now on the member lives in the store, which has its value. Reading it also follows the keys of what it holds. */
function link(target: Bag, store: Bag, key: string): void {
  Object.defineProperty(target, key, {
    configurable: true,
    enumerable: true,
    get() {
      const value = observe(store[key]);
      if (typeof value === 'object' && value !== null) void stores.get(value)?.[KEYS];
      return value;
    },
    set(value) {
      store[key] = value;
    },
  });
}

function followMutators(list: any[], store: Bag): void {
  for (const name of MUTATORS) {
    const change = (...args: unknown[]): unknown => {
      store[KEYS]++;
      return (Array.prototype[name] as (...given: unknown[]) => unknown).apply(list, args);
    };
    Object.defineProperty(list, name, { value: change, configurable: true, writable: true });
  }
}

/** Assigns a member that may be new, which instances can't notice by themselves. */
export function set(target: Bag, key: string, value: unknown): void {
  const isNew = !hasOwn(target, key);
  target[key] = value;
  const store = stores.get(target);
  if (!store || !isNew) return;
  if (!Array.isArray(target)) {
    store[key] = value;
    link(target, store, key);
  }
  store[KEYS]++;
}

export function del(target: Bag, key: string): void {
  delete target[key];
  const store = stores.get(target);
  if (!store) return;
  delete store[key];
  store[KEYS]++;
}
