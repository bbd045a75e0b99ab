/** A tab that the browser has frozen in the middle of its turn must not hold up the others for ever. */
const PATIENCE = 20_000;

/**
 * Makes a queue for work that must not run twice at the same moment: not in this page, and not in another tab of the app
 * where the browser can see to that. Each work ends its turn by calling `end`. `isOverdue`: another tab is still
 * at it, and has used up our patience.
 */
export function oneAtATime(name: string): (work: (end: () => void, isOverdue: boolean) => void) => void {
  let last = Promise.resolve();
  return (work) => {
    last = last
      .then(() => takeLock(name))
      .then(({ release, isOverdue }) => new Promise<void>((end) => work(end, isOverdue)).finally(release))
      .catch((error) => console.error(`The work on "${name}" fails.`, error));
  };
}

/** Old browsers have no locks, and those that block their stores refuse them. */
function takeLock(name: string): Promise<{ release?: () => void; isOverdue: boolean }> {
  return new Promise((taken) => {
    if (!navigator.locks) return taken({ isOverdue: false });
    const waiting = new AbortController();
    setTimeout(() => waiting.abort(), PATIENCE);
    const hold = () => new Promise<void>((release) => taken({ release, isOverdue: false }));
    navigator.locks
      .request(name, { signal: waiting.signal }, hold)
      .catch(() => taken({ isOverdue: waiting.signal.aborted }));
  });
}
