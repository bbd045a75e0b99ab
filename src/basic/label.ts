import { SUPPORT_EMAIL } from '../pure/deployment';
import { escapeHtml } from '../pure/escape-html';
import { catalogue, findText } from '../pure/find-text';
import { isOn } from '../pure/flag';

/** What a text may name without knowing it. Each is put in at its first occurrence. */
const TOKENS: [token: string, value: () => unknown][] = [
  ['window.currency', () => globalThis.currency || qk_currency || ''],
  ['window.support_email', () => globalThis.support_email || SUPPORT_EMAIL],
  ['window.location.host', () => location.host],
  ['window.$localeLanguage', () => globalThis.$localeLanguage ?? ''],
];

/**
 * The interface text of a key: in the given or the active language, else in English, else the key itself. With `wrap`
 * it comes as an element that `vrel.react.labels` translates again after a language change.
 */
export function label(key: any, lang: 'all'): Record<string, string>;
export function label(key: any, lang?: string | null, wrap?: unknown, replacements?: Record<string, unknown>): string;
export function label(key: any, lang?: string | null, wrap?: unknown, replacements = {}): unknown {
  if (lang === 'all') return Object.fromEntries(Object.keys(catalogue()).map((code) => [code, label(key, code)]));

  const found = findText(key, lang || languages.activeLang);
  const text = fillIn(found ?? key, replacements);
  if (!isOn(wrap)) return text;
  // A key that is no key is text from somewhere else, and must not turn into markup.
  const content = found === undefined ? escapeHtml(text) : text;
  return `<kesto-label data-label="${escapeHtml(key)}">${content}</kesto-label>`;
}

function fillIn(text: unknown, replacements: Record<string, unknown> | null): unknown {
  if (typeof text !== 'string') return text;
  let filled = text;
  if (text.includes('window.')) filled = fillInTokens(text);
  for (const [token, value] of Object.entries(replacements ?? {})) filled = filled.replace(token, () => String(value));
  return filled;
}

function fillInTokens(text: string): string {
  let filled = text;
  for (const [token, value] of TOKENS) filled = filled.replace(token, () => String(value()));
  const { $bestCurrency } = globalThis;
  return $bestCurrency ? filled.replace(/window\.\$bestCurrency/g, () => $bestCurrency.toUpperCase()) : filled;
}
