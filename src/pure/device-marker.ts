const KEY = 'localUser.bp';

/** Tells the servers one device from another, so that they can slow down whoever guesses passwords. */
export function deviceMarker(): string {
  if (!vrel.cookie.get(KEY)) vrel.cookie.set(KEY, [8, 8, 8].map((length) => random.string(length)).join('-'));
  return vrel.cookie.get(KEY);
}

/** Servers may know a device by ids of their own, which say nothing here. */
export const isDeviceMarker = (id: unknown): boolean => /^\w{8}-\w{8}-\w{8}$/.test(String(id));
