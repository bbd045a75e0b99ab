import type { ServerResponse } from 'node:http';
import { sendJson } from '../hosted/http';

/** What shall happen to the next requests whose path begins with `path`. */
export interface Fault {
  path: string;
  times: number;
  /** Answers with this status and body, and does no work. */
  status?: number;
  body?: unknown;
  /** Answers so many milliseconds late. */
  delay: number;
  /** Closes the connection unanswered, before or after the work is done. */
  drop?: 'before' | 'after';
}

/** Takes the fault that was ordered for this path. It is gone after the last time. */
export function nextFault(faults: Fault[], path: string): Fault | undefined {
  const fault = faults.find((other) => path.startsWith(other.path));
  if (fault && --fault.times <= 0) faults.splice(faults.indexOf(fault), 1);
  return fault;
}

export function playFault(
  { status, body, delay, drop }: Fault,
  response: ServerResponse,
  work: () => unknown,
): unknown {
  if (drop === 'before') return response.destroy();
  const end = response.end;
  response.end = (...content: any[]) => {
    setTimeout(() => (drop ? response.destroy() : end.apply(response, content as any)), delay);
    return response;
  };
  return status === undefined ? work() : sendJson(response, body ?? {}, status);
}
