import { onTestFinished } from 'vitest';

export interface Call {
  method: string;
  url: string;
  headers: Record<string, string>;
  /** What the form holds, with its bracketed names. */
  fields: Record<string, string>;
  timeout: number;
}

/**
 * Status and body; a text is sent as it is. It may come so many milliseconds late. No answer at all is a lost connection;
 * `null` leaves the request open.
 */
type Reply = [status: number, body?: unknown, late?: number] | undefined | null;

/** Answers the requests of a test in place of all servers, and lists them in the order of their arrival. */
export function fakeServers(reply: (call: Call) => Reply = () => [200, {}]): Call[] {
  const calls: Call[] = [];
  let isActive = true;
  onTestFinished(() => {
    isActive = false;
  });
  $.ajaxTransport('+*', (settings) => {
    if (!isActive) return;
    return {
      send(headers, complete) {
        const [url, query] = (settings.url ?? '').split('?');
        const form = new URLSearchParams(settings.type === 'GET' ? query : String(settings.data ?? ''));
        const call = {
          method: settings.type ?? 'GET',
          url,
          headers: headers as Record<string, string>,
          fields: Object.fromEntries(form),
          timeout: settings.timeout ?? 0,
        };
        calls.push(call);
        const answer = reply(call);
        if (answer === null) return;
        const [status, body, late] = answer ?? [0, ''];
        const text = typeof body === 'string' ? body : JSON.stringify(body ?? {});
        const replies = { text, binary: new TextEncoder().encode(text) };
        const answered = () => complete(status, 'error', replies, 'content-type: application/json');
        // Two steps: what was done in the turn of the question must have ended, as it has with real servers.
        if (late) setTimeout(answered, late);
        else queueMicrotask(() => queueMicrotask(answered));
      },
      abort() {},
    };
  });
  return calls;
}
