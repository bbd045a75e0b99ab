import { type Attributes, newElement } from './element';

/** The markup of an icon, so that callers can join it with words. Icons only decorate: screen readers pass them over. */
export function icon(classes: string, attributes?: Attributes, title?: string): string {
  const element = newElement('i', '', classes);
  for (const [name, value] of Object.entries(attributes || {})) element.attr(name, value);
  if (title) element.attr({ title, alt: title });
  return element[0].outerHTML;
}
