import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import { contains } from '../../../pure/text-search';
import { type CachedRow, loadedTable, rowsOf } from '../../rows/cached-rows';
import type { RowsAnswer, Structure } from '../definition';
import type { Loader } from '.';
import type { Part } from './refresh';
import { askServer } from './server-rows';

/** Gives the rows of the table's current page, or says that none will come. Servers give the part that is asked for `again`. */
export type RowsSource = (
  answer: RowsAnswer,
  all?: boolean,
  noPage?: boolean,
  unanswered?: Unanswered,
  again?: Part,
) => void;
export type Unanswered = (hasFailed: boolean) => void;

export function rowsSource(paged: Loader): RowsSource {
  const { RFT, ORM, getter, header } = paged.args;
  if (isOn(RFT)) return (...question) => askServer(paged, ...question);
  if (getter || !ORM) return (answer) => getter?.(paged.page, answer, paged.search);
  return (answer, _all, noPage, unanswered) => {
    const found = searchCache(ORM, paged.search, header);
    // All rows of the device are one page.
    if (found.length && (paged.page === 1 || noPage)) answer(Object.fromEntries(found));
    else unanswered?.(false);
    paged.pending_search = false;
  };
}

/** Content comes without a structure: what its columns are, only the table's header tells. */
function searchCache(name: string, search: string, header?: Structure): [string, CachedRow][] {
  const structure: Structure = loadedTable(name)?.[1] || header || {};
  const matches = ([key, value]: [string, unknown]): boolean =>
    isOn(own(structure, key)?.localize)
      ? contains(locale(value as string), search, false, true)
      : contains(value, search, true, true);
  return Object.entries(rowsOf(name) ?? {}).filter(
    ([, row]) => row && !isOn(row.deleted) && (!search || Object.entries(row).some(matches)),
  );
}
