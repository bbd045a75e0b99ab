import { plainStore } from '../pure/plain-store';
import { randomLetters } from '../pure/random-letters';

const KEY = 'localUser.device.uuid';

/** What a browser knows of its device: an id that it draws once and keeps. The shell of a phone brings its own. */
export function browserDevice(): { uuid: string } {
  const uuid = plainStore.get(KEY) ?? `BROW-${randomLetters(16)}`;
  plainStore.set(KEY, uuid);
  return { uuid };
}
