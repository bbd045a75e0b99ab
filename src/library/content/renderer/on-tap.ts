import type { Args } from './args';

/** The binding of a part that answers taps only when the element's caller has a handler of that name. */
export function onTap({ bind }: Args, name: string): Record<string, string | null> {
  return { ':click': bind[name] ? name : null };
}

/** The same for a part whose taps stay its own: they don't press what lies around it. */
export function onOwnTap({ bind }: Args, name: string): Record<string, string> {
  return { 'v-on:click.stop.prevent': bind[name] ? `click_${name}($event)` : '' };
}
