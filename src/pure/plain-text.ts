import { asText } from './as-text';

/** The text of markup. It is read in a document of its own, where no picture loads and no handler runs. */
export function plainText(markup: unknown): string {
  return new DOMParser().parseFromString(asText(markup ?? ''), 'text/html').body.textContent ?? '';
}
