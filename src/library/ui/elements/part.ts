import { type Attributes, attr, type Content, newElement } from './element';

/** A part that businesses may design. Their designs know it by its name, which therefore never changes. */
export function part(tag: string, name: string, attributes?: Attributes, content?: Content): JQuery {
  return attr(newElement(tag, content), { designer: name, ...(attributes || {}) });
}

/** Puts elements into another one. Parts hold no scripts, for which `$` would search them each time. */
export function join(element: JQuery, ...parts: JQuery[]): JQuery {
  element[0].append(...parts.map((added) => added[0]));
  return element;
}
