import type { Exchange } from '../hosted/http';
import { readForm } from './form';
import { masked } from './masked';

/** A request as the tests see it. */
export interface LogEntry {
  /** In milliseconds. */
  time: number;
  host: string;
  method: string;
  path: string;
  headers: Record<string, unknown>;
  fields: Record<string, unknown>;
}

/** A platform that runs for days must not grow without end. */
const MAX_ENTRIES = 10_000;

export function logRequest(log: LogEntry[], exchange: Exchange): void {
  const { request, url } = exchange;
  log.push({
    time: Date.now(),
    host: request.headers.host ?? '',
    method: request.method ?? '',
    path: url.pathname.slice(1),
    headers: masked(request.headers),
    fields: masked(fieldsOf(exchange)),
  });
  if (log.length > MAX_ENTRIES) log.shift();
}

function fieldsOf(exchange: Exchange): Record<string, unknown> {
  try {
    return readForm(exchange).fields;
  } catch {
    return {}; // whoever answers says what is wrong with them
  }
}
