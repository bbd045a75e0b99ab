import { Failure } from './failure';
import { isBranch, type Tree, toBranch, valueAt } from './tree';

/** Which children a client asks for, in the short names of the protocol. */
export interface Query {
  /** What orders them: a path below each child, ".value" or ".key"; without it their keys do. */
  i?: string;
  /** Value and key of the first child, and whether it belongs to the result. */
  sp?: Tree;
  sn?: string;
  sin?: boolean;
  /** The same for the last one. */
  ep?: Tree;
  en?: string;
  ein?: boolean;
  /** At most so many, counted from the left "l" or from the right "r". */
  l?: number;
  vf?: 'l' | 'r';
}

interface Row {
  key: string;
  value: Tree;
}

/** The client's names for "before all keys" and "behind all keys". */
const FIRST = '[MIN_NAME]';
const LAST = '[MAX_NAME]';

/** The children that the query asks for. When they are those of the last result, it is returned itself. */
export function select(tree: Tree, query: Query, last: Tree = null): Tree {
  if (query.l !== undefined && !(Number.isInteger(query.l) && query.l > 0))
    throw new Failure(400, 'A limit must be a positive whole number');
  if (!isBranch(tree)) return null;
  const index = String(query.i ?? '.key');
  const start = bound(index, query.sp, query.sn ?? FIRST);
  const end = bound(index, query.ep, query.en ?? LAST);
  const rows = Object.keys(tree)
    .map((key): Row => ({ key, value: orderValue(tree[key], index) }))
    .filter((row) => query.sp === undefined || compareRows(row, start) >= (query.sin === false ? 1 : 0))
    .filter((row) => query.ep === undefined || compareRows(row, end) <= (query.ein === false ? -1 : 0))
    .sort(compareRows);
  const chosen = query.l === undefined ? rows : query.vf === 'r' ? rows.slice(-query.l) : rows.slice(0, query.l);
  return toBranch(
    chosen.map(({ key }) => [key, tree[key]]),
    last,
  );
}

function orderValue(child: Tree, index: string): Tree {
  if (index === '.key') return null;
  return index === '.value' ? child : valueAt(child, index.split('/').filter(Boolean));
}

/** In an order by key, the value that a client gives is the key. */
function bound(index: string, value: Tree = null, key: string): Row {
  return index === '.key' && value !== null ? { key: String(value), value: null } : { key, value };
}

function compareRows(a: Row, b: Row): number {
  const [rankA, rankB] = [rank(a.value), rank(b.value)];
  if (rankA !== rankB) return rankA - rankB;
  if (isBranch(a.value) || a.value === b.value) return compareKeys(a.key, b.key);
  return (a.value as number) < (b.value as number) ? -1 : 1; // two numbers or two texts
}

function rank(value: Tree): number {
  if (typeof value === 'boolean') return value ? 2 : 1;
  return value === null ? 0 : { number: 3, string: 4, object: 5 }[typeof value as 'number' | 'string' | 'object'];
}

/** Whole numbers come first, in their own order. */
function compareKeys(a: string, b: string): number {
  if (a === b) return 0;
  if (a === FIRST || b === LAST) return -1;
  if (b === FIRST || a === LAST) return 1;
  const [isNumberA, isNumberB] = [isWhole(a), isWhole(b)];
  if (isNumberA && isNumberB) return Number(a) - Number(b) || a.length - b.length;
  if (isNumberA !== isNumberB) return isNumberA ? -1 : 1;
  return a < b ? -1 : 1;
}

const isWhole = (key: string): boolean => /^-?\d{1,10}$/.test(key) && Math.abs(Number(key)) < 2 ** 31;
