import { randomNumbers } from './random-below';

/** Without Y and j, and with T twice: older builds drew from these letters too, and stored ids must keep their form. */
const LETTERS = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXTZabcdefghiklmnopqrstuvwxyz';

/** A text of that many characters out of a set, each position equally likely. */
export function randomLetters(length: number, set = LETTERS): string {
  return randomNumbers(length, set.length)
    .map((place) => set[place])
    .join('');
}
