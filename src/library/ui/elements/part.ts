import { type Attributes, attr, type Content, newElement } from './element';

/** A part that businesses may design. Their designs know it by its name, which therefore never changes. */
export function part(tag: string, name: string, attributes?: Attributes, content?: Content): JQuery {
  return attr(newElement(tag, content), { designer: name, ...(attributes || {}) });
}
