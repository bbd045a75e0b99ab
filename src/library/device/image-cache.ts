/** Makes the page's `ImgCache` ready, once, and goes on. A browser keeps pictures by itself. */
export function imgCache(callback?: () => void): void {
  ImgCache.ready = true;
  callback?.();
}
