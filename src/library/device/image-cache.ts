import type { Unset } from '../../pure/nothing';

/** Makes the page's `ImgCache` ready, once, and goes on. A browser keeps pictures by itself. */
export function imgCache(callback?: (() => void) | Unset): void {
  ImgCache.ready = true;
  if (callback) callback();
}
