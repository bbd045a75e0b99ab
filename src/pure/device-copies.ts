import { digestMark } from './digest-mark';
import { endingOf } from './file-ending';

/** Without a word from the network. The shell itself would wait for minutes. */
const PATIENCE = 10_000;
const TRIES = 3;

/** An installed app keeps the files that it runs. A browser does so by itself. */
export const keepsCopies = (): boolean => globalThis.isDeviceApp && !!vrel.filetransfer;

/** For what doesn't come and go with the library: until a new file is there, the old one serves. */
export const nameByDigest = (file: string, digest: string): string => `${digestMark(digest)}.${endingOf(file)}`;

export type Read<T> = (copy: string, isRepeat?: boolean) => Promise<T>;

/** Reads the copy on the device. With an address it is brought anew when it is missing or damaged. */
export async function readCopy<T>(name: string, read: Read<T>, address?: string): Promise<T> {
  try {
    return await read(await storedCopy(name));
  } catch (error) {
    if (!address) throw error;
    return read(await downloadedCopy(name, address));
  }
}

/**
 * Reads from the device, else from the network itself: there may be no room for a copy. One that was kept under another
 * name, by an earlier build or before a move, serves without a line.
 */
export async function readNearest<T>(name: string, address: string, read: Read<T>, olderName = name): Promise<T> {
  try {
    if (keepsCopies()) return await readCopy(name, read, address).catch(() => readCopy(olderName, read));
  } catch {
    // the network has a better one
  }
  return persist((isRepeat) => read(address, isRepeat && !keepsCopies()));
}

async function persist<T>(attempt: (isRepeat: boolean) => Promise<T>, tries = TRIES): Promise<T> {
  try {
    return await attempt(tries < TRIES);
  } catch (error) {
    if (tries === 1) throw error;
    await new Promise((done) => setTimeout(done, 500));
    return persist(attempt, tries - 1);
  }
}

export const removeCopy = (name: string): Promise<void> =>
  new Promise((removed) => vrel.filetransfer.actions.remove(name, 'persistent', removed));

const storedCopy = (name: string): Promise<string> =>
  new Promise((found, missing) => vrel.filetransfer.actions.fileExists(name, 'persistent', found, missing));

function downloadedCopy(name: string, address: string): Promise<string> {
  return new Promise((done, failed) => {
    let timer: ReturnType<typeof setTimeout>;
    const wait = (): void => {
      clearTimeout(timer);
      timer = setTimeout(failed, PATIENCE);
    };
    wait();
    vrel.filetransfer.actions.download(address, name, 'persistent', done, failed, wait);
  });
}
