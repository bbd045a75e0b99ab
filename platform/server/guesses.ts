import { setTimeout as wait } from 'node:timers/promises';
import type { Call } from './call';

const FREE = 3;

/** After a few wrong passwords or codes, a device waits for each answer. */
export async function wrongGuess({ state, headers }: Call): Promise<void> {
  const device = headers['x-kesto-bp'];
  if (!device) return;
  const count = (state.wrongGuesses.get(String(device)) ?? 0) + 1;
  state.wrongGuesses.set(String(device), count);
  if (count > FREE) await wait(1000);
}
