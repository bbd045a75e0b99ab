import { Failure } from './failure';

/** The keys from the root of the database down to a value. */
export type Path = readonly string[];

/**
 * A stored value; null is nothing. No branch is ever changed in place: a write makes new ones along its path and keeps
 * all others, so whoever compares two states of a value needs only `===`.
 */
export type Tree = null | boolean | number | string | Branch;
export interface Branch {
  readonly [key: string]: Tree;
}

/** As in the real service. It also keeps deeply nested input from exhausting the stack. */
const MAX_DEPTH = 32;

export function parsePath(text: unknown): Path {
  if (typeof text !== 'string') throw new Failure(400, 'A path must be a text');
  const path = text.split('/').filter(Boolean);
  path.forEach(checkKey);
  checkDepth(path.length);
  return path;
}

function checkKey(key: string): void {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are not allowed either
  if (key === '' || /[.$#[\]/\x00-\x1f\x7f]/.test(key)) throw new Failure(400, `Invalid key "${key}"`);
}

function checkDepth(depth: number): void {
  if (depth > MAX_DEPTH) throw new Failure(400, `Data may be ${MAX_DEPTH} levels deep`);
}

export function isBranch(tree: Tree): tree is Branch {
  return typeof tree === 'object' && tree !== null;
}

function child(tree: Tree, key: string): Tree {
  return isBranch(tree) ? (tree[key] ?? null) : null;
}

export function valueAt(tree: Tree, path: Path): Tree {
  return path.reduce(child, tree);
}

/** The tree with a new value at the path. */
export function withValue(tree: Tree, path: Path, value: unknown, depth = 0): Tree {
  if (depth === path.length) return toTree(value, tree, depth);
  const key = path[depth];
  const children = Object.entries(isBranch(tree) ? tree : {}).filter(([other]) => other !== key);
  return toBranch([...children, [key, withValue(child(tree, key), path, value, depth + 1)]], tree);
}

/** Takes over a value as a client sends it: lists become maps, empty maps nothing, and the service fills in its own. */
function toTree(value: unknown, old: Tree, depth: number): Tree {
  checkDepth(depth);
  if (value === null || value === undefined) return null;
  if (typeof value === 'object') {
    if (Object.hasOwn(value, '.sv')) return serverValue((value as { '.sv': unknown })['.sv'], old);
    const children = Object.entries(value).map(([key, item]): [string, Tree] => {
      checkKey(key);
      return [key, toTree(item, child(old, key), depth + 1)];
    });
    return toBranch(children, old);
  }
  if (typeof value === 'boolean' || typeof value === 'string' || Number.isFinite(value)) return value as Tree;
  throw new Failure(400, `Can't store ${String(value)}`);
}

function serverValue(wish: unknown, old: Tree): Tree {
  if (wish === 'timestamp') return Date.now();
  const step = (wish as { increment?: unknown } | null)?.increment;
  if (typeof step !== 'number') throw new Failure(400, `Unknown server value ${JSON.stringify(wish)}`);
  return (typeof old === 'number' ? old : 0) + step;
}

/** A branch of these children, or the old one when it is equal. */
export function toBranch(children: [string, Tree][], old: Tree): Tree {
  const branch: Record<string, Tree> = Object.create(null); // any key is a child, `__proto__` too
  for (const [key, value] of children) if (value !== null) branch[key] = value;
  const keys = Object.keys(branch);
  if (!keys.length) return null;
  const isSame =
    isBranch(old) && keys.length === Object.keys(old).length && keys.every((key) => branch[key] === old[key]);
  return isSame ? old : branch;
}

/** A copy in the form that the official client gives to its callers: maps with mostly dense small numbers are lists. */
export function toPlain(tree: Tree): any {
  if (!isBranch(tree)) return tree;
  const record = Object.fromEntries(Object.entries(tree).map(([key, value]) => [key, toPlain(value)]));
  const keys = Object.keys(record); // whole numbers come first, in their order
  const isList = keys.every((key) => /^(0|[1-9]\d*)$/.test(key)) && Number(keys.at(-1)) < 2 * keys.length;
  return isList ? Object.assign([], record) : record;
}
