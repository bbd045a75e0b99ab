/** A tab that the browser has frozen in the middle of its turn must not hold up the others for ever. */
const PATIENCE = 20_000;

/**
 * Makes a queue for work that must not run twice at the same moment: not in this page, and not in another tab of the app
 * where the browser can see to that. Each work ends its turn by calling `end`.
 */
export function oneAtATime(name: string): (work: (end: () => void) => void) => void {
  let last = Promise.resolve();
  return (work) => {
    last = last
      .then(() => takeLock(name))
      .then((release) => new Promise<void>(work).finally(release))
      .catch((error) => console.error(`The work on "${name}" fails.`, error));
  };
}

/** Returns what releases it. Old browsers have no locks, and those that block their stores refuse them. */
function takeLock(name: string): Promise<() => void> {
  return new Promise((taken) => {
    const goWithout = (): void => taken(() => {});
    if (!navigator.locks) return goWithout();
    const waiting = new AbortController();
    setTimeout(() => waiting.abort(), PATIENCE);
    navigator.locks.request(name, { signal: waiting.signal }, () => new Promise<void>(taken)).catch(goWithout);
  });
}
