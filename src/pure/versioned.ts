import { digestMark } from './digest-mark';

/** Storage key of the code version whose library was loaded last. */
export const CODE_VERSION = 'localUser.code_version';
/** A newer library that an installed app has brought behind its running one. */
export const CODE_UPDATE = 'localUser.code_update';

/** The code version is part of a file's address, so that every version has copies of its own. With a digest, so is that. */
export function versioned(file: string, version: string, digest?: string): string {
  return `${file}${file.includes('?') ? '&v-app=' : '?v-app'}${version}${digest ? `&${digestMark(digest)}` : ''}`;
}
