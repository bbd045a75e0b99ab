import { deferredScripts } from '../../../library/core/deferred-scripts';
import { escapeHtml } from '../../../pure/escape-html';

/** What a help text is written with, in the `body` that the parser puts around it. */
const FORMATTING = [
  'body',
  'b',
  'strong',
  'i',
  'em',
  'u',
  'small',
  'br',
  'p',
  'div',
  'span',
  'ul',
  'ol',
  'li',
  'kesto-label',
];

/**
 * The text of a tooltip. Help texts are formatted; a text that holds more than that is somebody's comment or name, and
 * shows as it was written.
 */
export function hintMarkup(text: string): string {
  const { DOMPurify } = deferredScripts.now('sanitizer');
  const formatted = DOMPurify.sanitize(text, { ALLOWED_TAGS: FORMATTING });
  return DOMPurify.removed.length ? escapeHtml(text) : formatted;
}
