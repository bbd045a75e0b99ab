/** As stored records and plug-ins write it. Read it with `isOn` or `isOff`. */
export type Flag = boolean | number | string;

/** Whether a flag argument is on. Plug-ins and stored records hand flags over as true, 1 or "1". */
export function isOn(flag: unknown): boolean {
  return flag === true || flag === 1 || flag === '1';
}

/** For what is on unless somebody switches it off: a flag that nobody gave is neither on nor off. */
export function isOff(flag: unknown): boolean {
  return flag === false || flag === 0 || flag === '0';
}

/** For a reply's flag that may also come in words, such as an error. */
export function isRaised(flag: unknown): boolean {
  return !!flag && flag !== '0';
}
