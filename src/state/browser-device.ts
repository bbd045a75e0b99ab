/** Older builds drew from these letters too: a stored id must keep its form. */
const LETTERS = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXTZabcdefghiklmnopqrstuvwxyz';
const KEY = 'localUser.device.uuid';

/** What a browser knows of its device: an id that it draws once and keeps. The shell of a phone brings its own. */
export function browserDevice(): { uuid: string } {
  const uuid = localStorage.getItem(KEY) ?? `BROW-${randomLetters(16)}`;
  localStorage.setItem(KEY, uuid);
  return { uuid };
}

function randomLetters(length: number): string {
  let text = '';
  // Bytes above the last whole multiple are drawn again, or the first letters would come up more often.
  const limit = 256 - (256 % LETTERS.length);
  while (text.length < length) {
    const [byte] = crypto.getRandomValues(new Uint8Array(1));
    if (byte < limit) text += LETTERS[byte % LETTERS.length];
  }
  return text;
}
