import { ask } from '../../library/server/ask';
import { unknown_error } from '../../library/ui/modal/templates/errors';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import type { Fields, MainQuestion, OfflineMethod } from '../../types/request';
import { type CachedTable, hasWholeTable, storeTable } from './cached-rows';

export interface RowsQuestion {
  table: string;
  /** What is looked for: `search` and `filters`, and for a paged table its sort, page and dates. */
  query: object;
  /** Sent after the table and the query, which they may replace. */
  fields?: Fields | Unset;
  endpoint?: string | Unset;
  /** Asks the main servers in place of the app's host. */
  main?: Pick<MainQuestion, 'retries' | 'offline'> | false;
  /** The reply may lack the table. `count` holds the number of all matching rows as `result`, and statistics. */
  answered(table: CachedTable | undefined, count: Record<string, any> | undefined): void;
  /** Only tidies up: the user is told anyway, unless the question is quiet. */
  failed?(): void;
  isQuiet?: boolean;
}

/** Asks for rows of a table. Nothing is cached: whose rows they are is the caller's to say. */
export function askForRows(question: RowsQuestion): void {
  const { table, query, fields, endpoint, main, isQuiet, failed = ignore } = question;
  const target = endpoint || 'Data/RFT/Get';
  const form = { A: table, F: JSON.stringify(query), ...fields };
  const answered = (reply: any): void => question.answered(tableIn(reply, table), reply?.count);

  if (!main) ask({ target, fields: form, answered, failed, showsFailure: !isQuiet });
  else ask({ ...main, to: 'main', target, fields: form, answered, failed: isQuiet ? failed : tell });

  function tell(): void {
    failed();
    unknown_error();
  }
}

/** The tables from which these columns or filters take their choices, as far as the cache lacks them or rows of them. */
export function missingReferences(...definitions: (Record<string, any> | Unset)[]): string[] {
  const names = definitions
    .flatMap((columns) => Object.values(columns || {}))
    .filter((column) => column?.type === 'localCache' || (column?.type === 'grid' && column.values === 'localCache'))
    .map((column) => column.localCache);
  return [...new Set<string>(names)].filter((name) => name && !hasWholeTable(name));
}

/**
 * Brings whole tables into the cache, behind the page's loader. `done` is also called after a failure, which the user
 * is told: ids in place of names are better than nothing.
 */
export function fetchReferences(names: string[], done: () => void, main?: { offline?: OfflineMethod | Unset }): void {
  if (!names.length) {
    done();
    return;
  }
  const question = { target: 'Content/Get', fields: { data: names }, answered: keep };
  loader.start();
  if (!main) ask({ ...question, failed: () => keep(), showsFailure: true });
  else ask({ ...question, to: 'main', offline: { method: main.offline }, failed: tell });

  function keep(reply?: unknown): void {
    for (const name of names) storeTable(name, tableIn(reply, name), true);
    loader.stop();
    done();
  }

  function tell(): void {
    keep();
    unknown_error();
  }
}

/** Servers send "no rows" as an empty list. */
function tableIn(reply: any, name: string): CachedTable | undefined {
  const table = own<unknown>(reply, name);
  if (!Array.isArray(table)) return undefined;
  if (!table[0] || Array.isArray(table[0])) table[0] = { ...table[0] };
  return table as CachedTable;
}

const ignore = (): void => {};
