/** The binding of a part that answers taps only when the element's caller has a handler of that name. */
export function onTap(name: string): Record<string, string | null> {
  return { ':click': vrel.play.temp.currentArgs.bind[name] ? name : null };
}
