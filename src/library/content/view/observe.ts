import { pauseTracking, resetTracking, TrackOpTypes, TriggerOpTypes, track, trigger } from '@vue/reactivity';
import { hasOwn } from '../../../pure/own';

type Bag = Record<PropertyKey, any>;

const observed = new WeakSet<object>();

/** Followed like members: which keys an object has, or what a list holds; and all members of an object as one. */
const KEYS = Symbol('keys');
const ALL = Symbol('all');

const MUTATORS = ['push', 'pop', 'shift', 'unshift', 'splice', 'sort', 'reverse'] as const;

/**
 * Makes a plain object or list reactive in place: content rows are shared by many instances and by plain code, which
 * simply assigns their members. What they hold becomes reactive when it is first read.
 */
export function observe<T>(value: T): T {
  if (!isObservable(value) || observed.has(value)) return value;
  observed.add(value);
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
  let held = target[key];
  Object.defineProperty(target, key, {
    configurable: true,
    enumerable: true,
    get() {
      read(target, key);
      if (isObject(held)) read(observe(held), KEYS);
      return held;
    },
    set(value) {
      if (Object.is(held, value)) return;
      held = value;
      tell(target, key);
      tell(target, ALL);
    },
  });
}

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;

/** Vue keeps nothing for a member that no effect has read, and content has many that no screen shows. */
const read = (target: object, key: PropertyKey): void => track(target, TrackOpTypes.GET, key);
const tell = (target: object, key: PropertyKey): void => trigger(target, TriggerOpTypes.SET, key);

/** Follows all members as one, which is much quicker than to follow each of them. */
export function readAll(target: Bag): void {
  read(observe(target), ALL);
  pauseTracking();
  const held = Object.values(target).filter(isObject);
  resetTracking();
  for (const value of held) read(value, KEYS);
}

function followMutators(list: any[]): void {
  for (const name of MUTATORS) {
    const change = (...args: unknown[]): unknown => {
      tell(list, KEYS);
      return (Array.prototype[name] as (...given: unknown[]) => unknown).apply(list, args);
    };
    Object.defineProperty(list, name, { value: change, configurable: true, writable: true });
  }
}

/** Assigns a member that may be new, which instances can't notice by themselves. */
export function set(target: Bag, key: string, value: unknown): void {
  const isNew = !hasOwn(target, key);
  target[key] = value;
  if (!isNew) return;
  if (observed.has(target) && !Array.isArray(target)) link(target, key);
  tell(target, KEYS);
}

export function del(target: Bag, key: string): void {
  delete target[key];
  tell(target, key);
  tell(target, KEYS);
}
