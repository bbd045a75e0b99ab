/** The binding of a part that answers taps only when the element's caller has a handler of that name. */
export function onTap(name: string): Record<string, string | null> {
  return { ':click': hasTap(name) ? name : null };
}

/** The same for a part whose taps stay its own: they don't press what lies around it. */
export function onOwnTap(name: string): Record<string, string> {
  return { 'v-on:click.stop.prevent': hasTap(name) ? `click_${name}($event)` : '' };
}

const hasTap = (name: string): boolean => !!vrel.play.temp.currentArgs.bind[name];
