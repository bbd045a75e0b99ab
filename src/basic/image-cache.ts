import type { Unset } from '../pure/nothing';

type Cached = (address: string, source?: string) => void;

/** Hands pictures through until the device's own cache puts its members in place of these and sets `ready`. */
export const ImgCache = {
  ready: undefined as boolean | undefined,
  getCachedFileURL(source: string, callback: Cached, _failed?: (source: string) => void): void {
    callback(source, source);
  },
  cacheFile(source: string, callback?: Cached | Unset): void {
    if (callback) callback(source, source);
  },
  clearCache(callback?: (() => void) | Unset): void {
    if (callback) callback();
  },
};
