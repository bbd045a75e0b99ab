/** Whether a flag argument is on: plug-ins and stored settings pass true, 1 or "1". */
export function isOn(flag: unknown): boolean {
  return flag === true || flag === 1 || flag === '1';
}
