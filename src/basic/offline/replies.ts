import { parseJson } from '../../pure/json';
import type { Unset } from '../../pure/nothing';
import { plainStore } from '../../pure/plain-store';

/** Stands for the group of replies that were stored without one. */
const NO_GROUP = 'ungrouped';
const MARKER = '-forage';
const DATE = '-offline-cap-cd';

const keyOf = (requestId: string, groupId: string | number | Unset): string => `${groupId || NO_GROUP}.${requestId}`;

/** Keeps the last good reply of a request, and when it came. */
export function storeReply(requestId: string, groupId: string | number | Unset, reply: unknown): void {
  const key = keyOf(requestId, groupId);
  vrel.forage.set(key, reply && typeof reply === 'object' ? JSON.stringify(reply) : reply);
  vrel.cookie.set(`${key}${DATE}`, time.timestamp.UTC());
}

/** Hands over the stored reply, or nothing. After a logout the replies of the last user count as gone. */
export function readReply(requestId: string, groupId: string | number | Unset, callback: (reply?: any) => void): void {
  const key = keyOf(requestId, groupId);
  if (!vrel.forage.exists(key)) {
    callback();
    return;
  }
  vrel.forage.get(key, (stored) => {
    const parsed = parseJson(stored);
    callback(Object.keys(parsed).length ? parsed : stored);
  });
}

/** For a customer who leaves: their replies must not answer the next one. */
export function kesto_forget_offline_replies(): void {
  for (const date of plainStore.keys().filter((key) => key.endsWith(DATE))) {
    const key = date.slice(0, -DATE.length);
    vrel.forage.delete(key);
    // The page may go before the database is done.
    for (const mark of [`${key}${MARKER}`, date]) vrel.cookie.delete(mark);
  }
}

/** Lets a caller change every stored reply of a group, so that an edit made offline shows at the next look. */
export function kesto_update_offline_cache(
  groupId: string | number,
  change: (reply: any, save: (changed: unknown) => void) => void,
): void {
  if (!vrel.plugins.hasPlugin('offline_capability')) return;
  const markers = plainStore.keys().filter((key) => key.startsWith(`${groupId}.`) && key.endsWith(MARKER));
  for (const marker of markers) {
    const key = marker.slice(0, -MARKER.length);
    vrel.forage.get(key, (stored) => {
      vrel.try(() => change(parseJson(stored), (changed) => vrel.forage.set(key, JSON.stringify(changed))));
    });
  }
}
