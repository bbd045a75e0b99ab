import { isUnset } from '../../pure/nothing';

/**
 * An element by the page's own means; attributes that are unset are left out. What every field is made of is made this
 * way: with hundreds of fields, `$` and the reading of markup take as long as all the rest.
 */
export function element(tag: string, attributes: Record<string, unknown>, ...children: Node[]): HTMLElement {
  const made = document.createElement(tag);
  for (const name in attributes) if (!isUnset(attributes[name])) made.setAttribute(name, attributes[name] as string);
  if (children.length) made.append(...children);
  return made;
}
