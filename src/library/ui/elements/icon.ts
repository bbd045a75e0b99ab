import { escapeHtml } from '../../../pure/escape-html';
import { isUnset } from '../../../pure/nothing';
import type { Attributes } from './element';

/** The markup of an icon, so that callers can join it with words. Icons only decorate: screen readers pass them over. */
export function icon(classes: string, attributes?: Attributes, title?: string): string {
  const all = { class: classes, ...(attributes || {}), ...(title && { title, alt: title }) };
  const written = Object.entries(all).filter(([, value]) => !isUnset(value));
  return `<i${written.map(([name, value]) => ` ${name}="${escapeHtml(value)}"`).join('')}></i>`;
}
