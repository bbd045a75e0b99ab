// Markup as text. None of these makes foreign markup safe to show. Every export is a page name.

export { plainText as denc } from '../pure/plain-text';

const TAGS = new RegExp(
  [
    /<\?[a-z]*(\s[^>]*)?\?(>|$)/, // processing instructions
    /<!\[[a-z]*\[|\]\]>/, // both ends of a character-data section
    /<!doctype[^>]*(>|$)/,
    /<!--[\s\S]*?(-->|$)/,
    /<[a-z?!/][a-z0-9_:.]*(\s[^>]*)?(>|$)/,
  ]
    .map((pattern) => pattern.source)
    .join('|'),
  'gi',
);

/** The markup without its tags and comments. Character references stay. */
export function clean(markup: unknown): string {
  return String(markup ?? '')
    .replace(TAGS, '')
    .trim();
}

/** Scripts show as text, for pages that explain them. Handlers elsewhere in the markup still run. For plug-ins. */
export function stripScripts(markup: string): string {
  const parsed = document.createElement('template');
  parsed.innerHTML = markup;
  for (const script of parsed.content.querySelectorAll('script')) {
    const text = document.createElement('pre');
    text.textContent = script.textContent;
    script.replaceWith(text);
  }
  return parsed.innerHTML;
}
