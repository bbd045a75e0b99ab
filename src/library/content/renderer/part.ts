import { type Attributes, attr, type Content, newElement } from '../../ui/elements/element';

/** A part that businesses may design. Their designs know it by its name, which therefore never changes. */
export function part(tag: string, name: string, attributes?: Attributes, content?: Content): JQuery {
  return attr(newElement(tag, content), { designer: name, ...(attributes || {}) });
}

/** The binding of a part that answers taps only when the element's caller has a handler of that name. */
export function onTap(name: string): Record<string, string | null> {
  return { ':click': vrel.play.temp.currentArgs.bind[name] ? name : null };
}
