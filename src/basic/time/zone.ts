/** A moment as callers hold it: records and replies keep seconds also as text. */
export type Seconds = number | string | null | undefined;

export const deviceZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;

/** What the clocks of a zone show at a moment, as seconds whose UTC fields are the local ones. */
export function toZone(seconds: Seconds, zone: string): number {
  const moment = Number(seconds ?? 0);
  return moment + offset(moment, zone);
}

/** The moment at which the clocks of a zone show this. */
export function fromZone(local: number, zone: string): number {
  // A first guess lies on the right side of any change between summer and winter time.
  const guess = local - offset(local, zone);
  const moment = local - offset(guess, zone);
  // A time that the clocks skip lies after the change: where they skip midnight, the hour before is another day.
  return toZone(moment, zone) === local ? moment : Math.max(guess, moment);
}

/** Clocks that are changed aren't changed back within six days. */
const SPAN = 6 * 86400;
const offsetsAtEdges = new Map<string, number>();

/** Tables ask for thousands of moments that lie close together, and looking one up is slow. */
function offset(moment: number, zone: string): number {
  const start = Math.floor(moment / SPAN) * SPAN;
  const before = offsetAtEdge(start, zone);
  return before === offsetAtEdge(start + SPAN, zone) ? before : lookUp(moment, zone);
}

function offsetAtEdge(edge: number, zone: string): number {
  const key = `${zone} ${edge}`;
  if (!offsetsAtEdges.has(key)) offsetsAtEdges.set(key, lookUp(edge, zone));
  return offsetsAtEdges.get(key) as number;
}

const formats: Record<string, Intl.DateTimeFormat> = {};

/** Zones that are empty or unknown count as UTC. */
function lookUp(moment: number, zone: string): number {
  if (!zone) return 0;
  try {
    // A page's first `Intl` format takes several frames to make, so it serves only where nothing else does.
    const instant = (globalThis as any).Temporal?.Instant.fromEpochMilliseconds(Math.floor(moment) * 1000);
    if (instant) return instant.toZonedDateTimeISO(zone).offsetNanoseconds / 1e9;
    formats[zone] ??= new Intl.DateTimeFormat('en-US', {
      timeZone: zone,
      hourCycle: 'h23',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
      second: 'numeric',
    });
    const parts = formats[zone].formatToParts(moment * 1000).map(({ type, value }) => [type, Number(value)]);
    const { year, month, day, hour, minute, second } = Object.fromEntries(parts);
    return Date.UTC(year, month - 1, day, hour, minute, second) / 1000 - Math.floor(moment);
  } catch {
    return 0;
  }
}
