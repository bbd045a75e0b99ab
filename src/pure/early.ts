/** So long an early answer may still take when the app has come to need it. */
const PATIENCE = 2000;

/** Asks from the page's head, and keeps the answer under its address or its realtime path. */
export function askEarly<T>(address: string, ask: (signal: AbortSignal) => Promise<T>): Promise<T> {
  const controller = new AbortController();
  const answer = ask(controller.signal);
  answer.catch(() => {}); // nobody may come for it
  globalThis.$EARLY ??= new Map();
  globalThis.$EARLY.set(address, { answer, controller });
  return answer;
}

/** Hands an early answer out, once. When there is none, or it fails or is late, the caller asks by itself. */
export function takeEarly<T>(address: string): Promise<T> | undefined {
  const { answer, controller } = globalThis.$EARLY?.get(address) ?? {};
  if (!answer) return undefined;
  globalThis.$EARLY?.delete(address);
  return new Promise((answered, failed) => {
    const giveUp = (): void => {
      controller?.abort(); // else the browser lets the next request for this address wait behind it
      failed(new Error(`${address} takes too long.`));
    };
    const timer = setTimeout(giveUp, PATIENCE);
    answer.then(answered, failed).then(() => clearTimeout(timer));
  });
}

/** What the start has not taken would be out of date for whoever came later. */
export function dropEarly(): void {
  globalThis.$EARLY = undefined;
}
