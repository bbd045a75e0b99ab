/** Whether a flag argument is on. Plug-ins and stored records hand flags over as true, 1 or "1". */
export function isOn(flag: unknown): boolean {
  return flag === true || flag === 1 || flag === '1';
}
