import { storedSession } from '../../../library/core/stored-session';
import { ask } from '../../../library/server/ask';
import { isRecord } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import type { Size, TableLook } from '../definition';

/** How one user has shaped one table, by the keys of its columns. */
export interface Layout {
  /** Hidden, though the table shows them. */
  minus: Record<string, true>;
  /** Shown, though the table only offers them. */
  plus: Record<string, true>;
  /** Taken out of the cell of another column. */
  putRemoved: Record<string, true>;
  sizes: Record<string, Size>;
  sort: string[];
}

const KEY = 'Kesto-Customized-RFTs';
/** A table can do without them, and its rows can't wait. */
const PATIENCE = 5000;

export const hasLayouts = ({ customiqable, customizable, id }: TableLook): boolean =>
  (isOn(customiqable) || isOn(customizable)) && !!id;

let waiting: (() => void)[] | undefined;

/** Calls back when the user's layouts are there, or can't be had: then `$usermeta` is still missing. */
export function withLayouts(table: TableLook, then: () => void): void {
  if (!hasLayouts(table) || globalThis.$usermeta) then();
  else if (waiting) waiting.push(then);
  else {
    const [callers, session] = [[then], storedSession()];
    const done = (): void => {
      waiting = undefined;
      for (const caller of callers) vrel.try(caller, console.error);
    };
    const answered = (reply: unknown): void => {
      // An empty record comes as an empty list. Any other list is no record: a save would erase what is stored.
      const isKnown = isRecord(reply) || (Array.isArray(reply) && !reply.length);
      // Somebody else may have logged in meanwhile.
      if (isKnown && session === storedSession()) globalThis.$usermeta ??= { ...reply };
      done();
    };
    waiting = callers;
    ask({ target: 'User/Meta/Get', timeout: PATIENCE, outlivesLogin: true, answered, failed: done });
  }
}

/** Whoever has the same login on another device may have shaped other tables since. A save sends these too. */
export function refreshOtherLayouts({ id }: TableLook): void {
  const answered = (reply: Record<string, unknown>): void => {
    const { $usermeta } = globalThis;
    if (!$usermeta) return;
    const known = allLayouts();
    $usermeta[KEY] = JSON.stringify({ ...known, ...parseJson(reply?.[KEY]), [id as string]: known[id as string] });
  };
  ask({ target: 'User/Meta/Get', answered, failed: () => {} });
}

/** A copy of what is stored. Servers turn empty records into lists. */
export function layoutOf(table: TableLook): Layout {
  const stored = hasLayouts(table) ? own<any>(allLayouts(), table.id as string) : undefined;
  const part = (name: keyof Layout) => (isRecord(stored?.[name]) ? stored[name] : {});
  const sort = Array.isArray(stored?.sort) ? stored.sort.map(String) : [];
  return { minus: part('minus'), plus: part('plus'), sizes: part('sizes'), putRemoved: part('putRemoved'), sort };
}

function allLayouts(): Record<string, unknown> {
  const all = parseJson(globalThis.$usermeta?.[KEY]);
  return isRecord(all) ? all : {};
}

/** The server keeps the layouts of all tables as one text: without the others, a save would erase them. */
export function saveLayout(table: TableLook, layout: Layout): void {
  if (!globalThis.$usermeta) return;
  const data = JSON.stringify({ ...allLayouts(), [table.id as string]: layout });
  globalThis.$usermeta[KEY] = data;
  ask({ target: 'User/Meta/CustomizedRFTs/Set', fields: { data } });
}
