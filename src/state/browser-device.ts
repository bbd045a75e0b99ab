import { randomLetters } from '../pure/random-letters';

const KEY = 'localUser.device.uuid';

/** What a browser knows of its device: an id that it draws once and keeps. The shell of a phone brings its own. */
export function browserDevice(): { uuid: string } {
  const uuid = localStorage.getItem(KEY) ?? `BROW-${randomLetters(16)}`;
  localStorage.setItem(KEY, uuid);
  return { uuid };
}
