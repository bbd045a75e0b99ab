import type { Fields } from '../../types/request';

interface Attempt {
  mark: string;
  moments: object;
  time: number;
}

/** By what they ask for: attempts whose work may be done already, though no answer has come. */
const unanswered = new Map<string, Attempt>();
/** So long the servers know a repeat. */
const MEMORY = 5 * 60 * 1000;

interface Mark {
  /** No answer has come: whoever asks for the same again repeats this attempt. */
  keep(): void;
  /** Its fate is known, or somebody else's: from now on the same fields ask for new work. */
  drop(): void;
}

/**
 * Marks the fields of work that must not be done twice: the same form under the same mark is a repeat to the servers. While
 * an attempt is under way, an equal one is no repeat of it. `context` is what else the form holds. `moments` are a part of
 * it that differs each time, such as a clock: a repeat gets those of the first attempt.
 */
export function markWork(fields: Fields, context?: object, moments: object = {}): Mark {
  const asked = JSON.stringify([fields, context]);
  const attempt = { mark: random.string(20), moments: { ...moments }, time: Date.now() };
  const earlier = unanswered.get(asked);
  if (earlier && attempt.time - earlier.time < MEMORY) Object.assign(attempt, earlier);
  const drop = (): void => void unanswered.delete(asked);
  drop();
  Object.assign(moments, attempt.moments);
  // When a kept connection breaks, the browser repeats the request by itself, and without a word.
  Object.assign(fields, { retryAmount: 0, _: attempt.mark });
  return { keep: () => void unanswered.set(asked, attempt), drop };
}
