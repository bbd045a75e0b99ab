import { createStore } from 'idb-keyval';
import { onTestFinished, vi } from 'vitest';

/** Keeps a database of the simulated page busy, as a frozen tab does, until `release` is called. */
export async function holdDatabase(name: string, storeName: string) {
  let isHeld = true;
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const release = (): void => {
    isHeld = false;
    vi.useRealTimers();
  };
  onTestFinished(release);
  await createStore(name, storeName)('readwrite', (store) => {
    const stayBusy = (): void => {
      if (isHeld) store.count().onsuccess = stayBusy;
    };
    stayBusy();
  });
  return { release, runOutOfTime: () => vi.advanceTimersByTimeAsync(3000) };
}
