import { digestMark } from './digest-mark';

/** The code version is part of a file's address, so that every version has copies of its own. With a digest, so is that. */
export function versioned(file: string, version: string, digest?: string): string {
  return `${file}${file.includes('?') ? '&v-app=' : '?v-app'}${version}${digest ? `&${digestMark(digest)}` : ''}`;
}
