import { asText } from './as-text';

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

/** A plain value as markup that shows just its characters, in an element or in a quoted attribute. */
export function escapeHtml(value: unknown): string {
  return asText(value ?? '').replace(/[&<>"']/g, (character) => ENTITIES[character]);
}
