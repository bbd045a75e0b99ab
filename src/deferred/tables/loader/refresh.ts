import type { Loader } from '.';
import { loadPage } from './load';
import { rowsInView } from './scrolling';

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
  const rows = paged.rows().addClass('rerender');
  const size = Math.min(Math.max(rows.length, paged.page * paged.pageSize), Math.max(MOST, paged.pageSize));
  const seen = paged.getAll ? [] : rowsInView(paged);
  const places = [0, ...seen.map((row) => rows.index(row))];
  const parts = new Set(places.map((place) => Math.floor(place / size) + 1));
  const number = ++paged.refreshes;
  for (const p of parts) loadPage(paged, { again: { p, I: size, refresh: number }, silent: true, isFree });
}
