import { type Query, select } from './query';
import { type Path, parsePath, type Tree, valueAt, withValue } from './tree';

export interface Change {
  path: Path;
  value: unknown;
}

/** Values by their paths below the given one, as changes. */
export function childChanges(path: Path, values: object): Change[] {
  return Object.entries(values).map(([key, value]) => ({ path: [...path, ...parsePath(key)], value }));
}

/** All realtime data, and who wants to know of its changes. */
export class Database {
  #root: Tree = null;
  readonly #listeners = new Set<() => void>();

  read(path: Path, query: Query | null = null, last: Tree = null): Tree {
    const value = valueAt(this.#root, path);
    return query && Object.keys(query).length ? select(value, query, last) : value;
  }

  /** Writes all changes or, when one of them is invalid, none. Every listener learns of them in one piece. */
  write(changes: Change[]): void {
    this.#root = changes.reduce((root, { path, value }) => withValue(root, path, value), this.#root);
    for (const check of this.#listeners) check();
  }

  /** Tells the present value at once, and then each new one. Returns what ends it. */
  listen(path: Path, query: Query | null, tell: (value: Tree) => void): () => void {
    let last = this.read(path, query);
    const check = () => {
      const value = this.read(path, query, last);
      if (value === last) return;
      last = value;
      tell(value);
    };
    this.#listeners.add(check);
    tell(last);
    return () => this.#listeners.delete(check);
  }
}
