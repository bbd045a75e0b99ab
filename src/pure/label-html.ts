import { escapeHtml } from './escape-html';
import { findText } from './find-text';

/**
 * An interface text as markup, with foreign values put in for its tokens. The dictionary's own texts may hold markup;
 * values, and keys that no dictionary knows, show as they were written.
 */
export function labelHtml(key: string, replacements: Record<string, unknown> = {}): string {
  const isKnown = findText(key, languages.activeLang) !== undefined;
  let html = isKnown ? label(key) : escapeHtml(label(key));
  for (const [token, value] of Object.entries(replacements)) html = html.replace(token, () => escapeHtml(value));
  return html;
}
