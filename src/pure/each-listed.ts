import { isUnset, type Unset } from './nothing';

type Given<Made> = Exclude<Made, Unset>;

/**
 * Walks a list that plug-ins or owners fill, and returns what came of its entries, without those that gave nothing. An
 * entry that is missing or fails costs only itself, and is named in the console.
 */
export function eachListed<Entry, Made>(
  list: Record<string, Entry> | Entry[] | Unset,
  name: string,
  use: (entry: NonNullable<Entry>, key: string) => Made,
): Given<Made>[] {
  return Object.entries(list || {}).flatMap(([key, entry]) => {
    try {
      if (!entry) throw new TypeError('It is missing.');
      const made = use(entry, key);
      return isUnset(made) ? [] : [made as Given<Made>];
    } catch (error) {
      console.error(`"${key}" in ${name} fails.`, error);
      return [];
    }
  });
}
