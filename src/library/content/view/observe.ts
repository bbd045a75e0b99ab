import { type ShallowRef, shallowRef } from 'vue';
import { hasOwn } from '../../../pure/own';

type Bag = Record<PropertyKey, any>;

/** Members of an observed object live in refs. This one counts the changes of its keys. */
const keysOf = new WeakMap<object, ShallowRef<number>>();

/** And this one those of all members, for whoever follows them as a whole. */
const changesOf = new WeakMap<object, ShallowRef<number>>();
let isPeeking = false;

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
  let held = target[key];
  /** Made for the first reader: content has many members that no screen shows. */
  let member: ShallowRef | undefined;
  Object.defineProperty(target, key, {
    configurable: true,
    enumerable: true,
    get() {
      if (isPeeking) return held;
      member ??= shallowRef(held);
      void member.value;
      if (isObject(held)) void keysOf.get(observe(held))?.value;
      return held;
    },
    set(value) {
      if (Object.is(held, value)) return;
      held = value;
      if (member) member.value = value;
      count(changesOf, target);
    },
  });
}

/** Follows all members at once, which is much quicker than to read each of them. */
export function readAll(target: Bag): void {
  observe(target);
  if (!changesOf.has(target)) changesOf.set(target, shallowRef(0));
  void changesOf.get(target)?.value;
  isPeeking = true;
  const holders = Object.keys(target).filter((key) => isObject(target[key]));
  isPeeking = false;
  for (const key of holders) void target[key];
}

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;

function followMutators(list: any[]): void {
  for (const name of MUTATORS) {
    const change = (...args: unknown[]): unknown => {
      count(keysOf, list);
      return (Array.prototype[name] as (...given: unknown[]) => unknown).apply(list, args);
    };
    Object.defineProperty(list, name, { value: change, configurable: true, writable: true });
  }
}

function count(changes: typeof keysOf, target: object): void {
  const counter = changes.get(target);
  if (counter) counter.value++;
}

/** Assigns a member that may be new, which instances can't notice by themselves. */
export function set(target: Bag, key: string, value: unknown): void {
  const isNew = !hasOwn(target, key);
  target[key] = value;
  if (!isNew || !keysOf.has(target)) return;
  if (!Array.isArray(target)) link(target, key);
  count(keysOf, target);
}

export function del(target: Bag, key: string): void {
  const member = keysOf.has(target) ? Object.getOwnPropertyDescriptor(target, key) : undefined;
  delete target[key];
  member?.set?.(Symbol()); // differs from all it held, so that those who follow the member itself look again
  count(keysOf, target);
}
