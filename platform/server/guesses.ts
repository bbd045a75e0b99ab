import { setTimeout as wait } from 'node:timers/promises';
import type { Call } from './call';

const FREE = 3;

/** After a few wrong passwords or codes, a device waits for each answer. */
export async function wrongGuess({ state, headers }: Call): Promise<void> {
  const device = String(headers['x-kesto-bp']);
  const count = (state.wrongGuesses.get(device) ?? 0) + 1;
  state.wrongGuesses.set(device, count);
  if (count > FREE) await wait(1000);
}
