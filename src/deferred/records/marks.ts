import type { Fields } from '../../types/request';

interface Request {
  mark: string;
  /** What the device has told by the way, such as the time. */
  moments: object;
  sent: number;
}

/** By what they ask for: requests whose work may be done already, though no answer has come. */
const unanswered = new Map<string, Request>();
/** So long the servers know a repeat. */
const MEMORY = 5 * 60 * 1000;

interface Mark {
  /** No answer has come: whoever asks for the same again repeats this request. */
  keep(): void;
  /** Its fate is known, or somebody else's: from now on the same fields ask for new work. */
  drop(): void;
}

/**
 * Marks the fields of work that must not be done twice: the same form under the same mark is a repeat to the servers. While
 * a request is under way, an equal one is no repeat of it. `context` goes along with the fields, and so do `moments`, which
 * a repeat takes from the first request.
 */
export function markWork(fields: Fields, context?: object, moments: object = {}): Mark {
  const asked = JSON.stringify([fields, context]);
  const drop = (): void => void unanswered.delete(asked);
  const earlier = unanswered.get(asked);
  drop();
  const request = { mark: random.string(20), moments: { ...moments }, sent: Date.now() };
  if (earlier && request.sent - earlier.sent < MEMORY) Object.assign(request, earlier);
  Object.assign(moments, request.moments);
  // When a kept connection breaks, the browser repeats the request by itself, and without a word.
  Object.assign(fields, { retryAmount: 0, _: request.mark });
  return { keep: () => void unanswered.set(asked, request), drop };
}
