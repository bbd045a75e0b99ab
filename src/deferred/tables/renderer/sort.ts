import { languageTag } from '../../../pure/language-code';
import { own } from '../../../pure/own';
import { readAmount, readTax } from '../../../pure/read-amount';
import { type Held, heldBy } from '../cells';
import type { Renderer } from '.';

const WAYS: Record<string, string | undefined> = { ASC: 'asc', DESC: 'desc' };

/** Rows with equal values stand in the order of their ids, and "DESC" turns all of it round. */
export function sortRows(table: Renderer): void {
  const key = table.sort_by;
  const column = own(table.getCachedTable()?.[1], key) ?? own(table.head_structure, key);
  const rank = RANKS[heldBy(column)];
  // A row that is a list has its values in the order of the columns.
  const place = Object.keys(table.head_structure).indexOf(key);
  const ranked = table.drawn.all().map((row) => {
    const value = row.values[Array.isArray(row.values) ? place : key];
    return { row, rank: rank(value) };
  });
  const { compare } = new Intl.Collator(languageTag(languages.activeLang), { sensitivity: 'accent' });
  const inOrder = (a: any, b: any): number => (rank === asText ? compare(a, b) : Number(a > b) - Number(a < b));
  ranked.sort((a, b) => inOrder(a.rank, b.rank));
  if (table.sort_type === 'DESC') ranked.reverse();
  table.drawn.arrange(ranked.map(({ row }) => row));
  showSort(table);
}

/** Marks the title of the column by which the rows are sorted, whoever has sorted them. */
export function showSort({ head, sort_by, sort_type }: Renderer): void {
  for (const cell of head ? head.children('[data-col]') : []) {
    const way = cell.dataset.col === sort_by ? WAYS[sort_type] : undefined;
    for (const other of Object.values(WAYS)) cell.classList.toggle(`sorting-${other}`, other === way);
    if (way) cell.setAttribute('aria-sort', `${way}ending`);
    else cell.removeAttribute('aria-sort');
  }
}

const asText = (value: unknown): string => String(value ?? '');

/** What is no number comes first. */
function asNumber(value: unknown): number {
  const number = readAmount(value);
  return Number.isNaN(number) ? Number.NEGATIVE_INFINITY : number;
}

/** Stored as seconds, alone or as the `date` of a record, or written out: "05.03.2024", "05.03.2024 9:30", "9:30". */
function asSeconds(value: any): number {
  const moment = value?.date ?? value;
  if (typeof moment !== 'string') return asNumber(moment);
  const [, day, month, year] = (moment.match(/^(\d+)\.(\d+)\.(\d+)/) ?? []).map(Number);
  const [, isoYear, isoMonth, isoDay] = (moment.match(/^(\d{4})-(\d+)-(\d+)/) ?? []).map(Number);
  const [clock, hours = 0, minutes = 0] = moment.match(/(\d+):(\d+)/) ?? [];
  if (!year && !isoYear && !clock) return asNumber(moment);
  const midnight = Date.UTC(year ?? isoYear ?? 1970, (month ?? isoMonth ?? 1) - 1, day ?? isoDay ?? 1) / 1000;
  return midnight + Number(hours) * 3600 + Number(minutes) * 60;
}

/** By what a column holds: as what its values are compared. */
const RANKS: Record<Held, (value: any) => string | number> = {
  text: asText,
  number: asNumber,
  money: asNumber,
  tax: (value) => asNumber(readTax(value)),
  moment: asSeconds,
  time: asSeconds,
  ordinal: asNumber,
};
