/** Whether two values of JSON are equal, in whichever order their members stand. */
export function sameValue(one: any, other: any): boolean {
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return one === other;
  // The empty places of a list may come as null, or not at all.
  return Object.keys({ ...one, ...other }).every((name) => sameValue(one[name] ?? null, other[name] ?? null));
}
