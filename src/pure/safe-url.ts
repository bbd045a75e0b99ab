import { asText } from './as-text';

/** Schemes that run code, or read local files, in the name of the page. */
const UNSAFE_SCHEMES = /^(javascript|data|blob|vbscript|file):/i;

/** An address from outside as it may be opened: one that would run code becomes the empty text. */
export function safeUrl(address: unknown): string {
  const url = asText(address ?? '').trim();
  // Browsers skip control characters and blanks while they read the scheme.
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what we look for
  return UNSAFE_SCHEMES.test(url.replace(/[\u0000-\u0020]/g, '')) ? '' : url;
}
