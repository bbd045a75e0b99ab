import { rename, rm } from 'node:fs/promises';

/**
 * Puts a new folder in the place of another at once: a running app lacks its files for no longer than a moment. Other
 * commands may do the same just then, and the last one stays.
 * @param {string} next
 * @param {string} current
 */
export async function replaceFolder(next, current) {
  const replaced = `${next}-replaced`;
  const swap = async () => {
    await rm(replaced, { recursive: true, force: true });
    await rename(current, replaced).catch(() => {}); // there is none yet
    await rename(next, current);
  };
  await swap().catch(swap).catch(swap);
  await rm(replaced, { recursive: true, force: true });
}
