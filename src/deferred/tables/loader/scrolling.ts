import { whenRemoved } from '../../ui/when-removed';
import type { Loader } from '.';

/** The next page is asked for this far before the end, so that it is there in time. */
const AHEAD_IN_TABLE = 1500;
const AHEAD_IN_PAGE = 5000;

const stops = new WeakMap<Loader, () => void>();

/** Which element scrolls depends on the window and on the rows that are there, so all that hold the table are heard. */
export function followScrolling(paged: Loader): void {
  if (stops.has(paged)) stops.get(paged)?.();
  else whenRemoved(paged.frame, () => stops.get(paged)?.());
  if (paged.hasLeft) return;

  const holders = holdersOf(paged.table.container[0]);
  const heard = $(paged.frame.closest('.vrelModal').length ? holders : [...holders, document]);
  const [scroll, resize] = ['scroll', 'resize'].map((name) => `${name}.qablescroll${paged.id}`);
  const resized = (): void => loadIfEndShows(paged);
  const scrolled = ({ target }: JQuery.TriggeredEvent): void => {
    if (paged.frame[0].isConnected) onScroll(paged, target instanceof Element ? target : page());
    else if (!vrel.savedModule?.saveHTML) stop();
  };
  // A table may be drawn in a section that is still closed.
  const shown = new IntersectionObserver(resized);
  shown.observe(paged.frame[0]);
  const stop = (): void => {
    shown.disconnect();
    heard.off(scroll, scrolled);
    $(window).off(resize, resized);
  };
  heard.on(scroll, scrolled);
  $(window).on(resize, resized);
  stops.set(paged, stop);
}

function onScroll(paged: Loader, scrolled: Element): void {
  if (!mayLoad(paged)) return;
  const { top } = (paged.rows().get(-1) ?? paged.frame[0]).getBoundingClientRect();
  // What comes and goes below the rows while a page loads makes browsers scroll by themselves, again and again.
  if (!paged.loadsByItself && Math.abs(top - paged.scrolledTo) < 1) return;
  paged.scrolledTo = top;
  const [own] = paged.table.container;
  const from = scrolled === own ? own.scrollHeight - AHEAD_IN_TABLE : paged.frame[0].offsetHeight - AHEAD_IN_PAGE;
  // A page that moves around a table that scrolls by itself comes no nearer to its end.
  const isNear = scrolled === scrollArea(own) && scrolled.scrollTop > from;
  if (isNear || endShows(paged)) loadNext(paged);
}

/** While the last row is in view, nobody can scroll to ask for more. */
export function loadIfEndShows(paged: Loader): void {
  if (paged.loadsByItself && mayLoad(paged) && endShows(paged)) loadNext(paged);
}

function mayLoad({ stopLoading, scrollState, getAll, frame }: Loader): boolean {
  if (stopLoading || scrollState !== 'ok' || getAll) return false;
  return holdersOf(frame[0]).every((holder) => getComputedStyle(holder).display !== 'none');
}

function loadNext(paged: Loader): void {
  paged.scrollState = 'stopped';
  paged.manually_get();
}

function endShows(paged: Loader): boolean {
  const last = paged.rows().get(-1);
  if (!last?.getClientRects().length) return false;
  return last.getBoundingClientRect().top < edgesOf(paged).bottom;
}

/** The rows that somebody sees, from top to bottom. */
export function rowsInView(paged: Loader): Element[] {
  const { top, bottom } = edgesOf(paged);
  const isInView = (row: Element): boolean => {
    const place = row.getBoundingClientRect();
    return place.bottom > top && place.top < bottom;
  };
  return paged.rows().get().filter(isInView);
}

/** Between these the table shows its rows. */
function edgesOf({ table }: Loader): { top: number; bottom: number } {
  const area = scrollArea(table.container[0]);
  const { top, bottom } = area === page() ? { top: 0, bottom: Infinity } : area.getBoundingClientRect();
  return { top, bottom: Math.min(bottom, window.innerHeight) };
}

/**
 * Rows that come above those that somebody looks at don't push them away. Not all browsers see to that. What most of them
 * do counts: a sort may take one far away.
 */
export function keepView(paged: Loader, change: () => void): void {
  const area = scrollArea(paged.table.container[0]);
  const topOf = (row: Element): number => row.getBoundingClientRect().top;
  const seen = area.scrollTop ? rowsInView(paged).map((row) => [row, topOf(row)] as const) : [];
  change();
  const shifts = seen.map(([row, before]) => topOf(row) - before).sort((a, b) => a - b);
  const [low = 0, high = 0] = [shifts[(shifts.length - 1) >> 1], shifts[shifts.length >> 1]];
  area.scrollTop += Math.abs(low) < Math.abs(high) ? low : high; // of two rows, one may have gone far
}

/** What scrolls the table as a whole. */
export const pageArea = ({ frame }: Loader): Element => scrollArea(frame[0]);

function scrollArea(element: Element): Element {
  const scrolls = (holder: Element): boolean =>
    holder.scrollHeight > holder.clientHeight && /auto|scroll/.test(getComputedStyle(holder).overflowY);
  return holdersOf(element).find(scrolls) ?? page();
}

/** The element and those around it, the innermost first. */
function holdersOf(element: Element): Element[] {
  return [element, ...$(element).parentsUntil(document.body)];
}

const page = (): Element => document.scrollingElement ?? document.documentElement;
