import { isOn } from '../../../pure/flag';
import type { Loader } from '.';
import { askSource, finish, markIdle, putRows, takeCount } from './load';
import { keepView, rowsInView } from './scrolling';

/** Thousands of rows may be loaded, and orders come in all the time. */
const MOST = 100;

/** A part of the rows that are there already: its number, and the size of all parts. */
export interface Part {
  p: number;
  I: number;
  /** The refresh that asks for it, by its number. */
  refresh: number;
}

/** Asks again for the first rows, where most of the new ones come, and for those that somebody looks at. */
export function refresh(paged: Loader, isFree?: () => unknown): void {
  if (!paged.page) {
    if (isOn(paged.args.search_required) && !paged.search) return;
    paged.manually_get();
    markIdle(paged); // a refresh gives no sign
    return;
  }
  const rows = paged.rows().addClass('rerender');
  const size = Math.min(Math.max(rows.length, paged.page * paged.pageSize), Math.max(MOST, paged.pageSize));
  const seen = paged.getAll ? [] : rowsInView(paged);
  const places = [0, ...seen.map((row) => rows.index(row))];
  const parts = new Set(places.map((place) => Math.floor(place / size) + 1));
  const number = ++paged.refreshes;
  for (const p of parts) refreshPart(paged, { p, I: size, refresh: number }, isFree);
}

function refreshPart(paged: Loader, part: Part, isFree?: () => unknown): void {
  askSource(paged, { again: part }, (...answer) => {
    const isNewest = part.refresh === paged.refreshes;
    const isKnown = (id: string): boolean => !!paged.table.drawn.get(id);
    // So much may have come that what is on the screen doesn't follow on it.
    const isAnew = (): unknown => (isNewest && isFree?.()) || !Object.keys(answer[0]).some(isKnown);
    if (paged.table.ownTable && part.p === 1 && paged.rows().length && isAnew()) {
      paged.startAnew(answer);
      if (!isNewest) paged.refresh(); // the newer answers are of the cycle before
      return;
    }
    keepView(paged, () => putRows(paged, answer));
    takeCount(paged, answer);
    finish(paged);
  });
}
