import type { Content } from '../../../library/ui/elements/element';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { safeUrl } from '../../../pure/safe-url';
import { markupOf } from '../cells/markup';

type FileText = (shown: Content, keepMarkup?: unknown) => Content;

/** Words before and behind each of them stand in lines of their own. */
const BREAKS =
  /<br\s*\/?>|(<\/?(address|article|aside|blockquote|d[dlt]|div|fig\w+|footer|h\d|header|hr|li|main|ol|p|pre|section|summary|t(able|body|[dhr]|foot|head)|ul)\b[^>]*>\s*)+/gi;

/** By type: what is left of a cell in a file, on paper or in a designed view. It is markup still, and as safe. */
export const exportModifications: Record<string, FileText> = {
  join(shown, keepMarkup) {
    // A join inside a join has lines of its own.
    const values = find(shown, '.col-md-8').filter((value) => !value.querySelector('.col-md-8'));
    return values.map((value) => textOf(value) + (isOn(keepMarkup) ? '<br>' : '\n')).join('');
  },

  croppie(shown) {
    const source = sourceOf(shown);
    return source && `<img src='${escapeHtml(source)}' />`;
  },

  upload(shown, keepMarkup) {
    if (isOn(keepMarkup)) return shown;
    return find(shown, '[data-link]')
      .map((chip) => linkTo(chip.getAttribute('data-link') ?? ''))
      .join('<br>');
  },

  signature: (shown, keepMarkup) => (isOn(keepMarkup) ? shown : linkTo(sourceOf(shown))),

  textarea(shown, keepMarkup) {
    if (isOn(keepMarkup)) return shown;
    const inLines = markupOf(shown).replace(BREAKS, (tags) => `\n${tags.replace(/>\s+/g, '>')}`);
    const text = textOf(shownMarkup(inLines)).trimEnd();
    return text.replace(/^\s*\n/, ''); // the first line may be indented
  },

  date: (shown) => markupOf(shown).split('<br>')[0],

  datetime: (shown) => find(shown, 'strong').map(textOf).join(''),

  /** It is shown as one of these two. */
  timestamp: (shown) => exportModifications.datetime(shown) || exportModifications.date(shown),

  rows: (shown, keepMarkup) => (isOn(keepMarkup) ? shown : find(shown, '.rows-entry').map(textOf).join('<br>')),
};

/** A cell without what only a screen hides or can press. Inside a template no picture loads. */
export function shownMarkup(shown: Content): DocumentFragment {
  const template = document.createElement('template');
  template.innerHTML = markupOf(shown);
  for (const unseen of template.content.querySelectorAll('.displayNone, .button-download')) unseen.remove();
  return template.content;
}

const find = (shown: Content, selector: string): Element[] => [...shownMarkup(shown).querySelectorAll(selector)];

const textOf = (node: Node): string => escapeHtml(node.textContent);

const sourceOf = (shown: Content): string => find(shown, 'img')[0]?.getAttribute('src') ?? '';

/** Signatures are stored as the picture itself. */
const DRAWN = /^data:image\/(png|jpeg|gif|webp);/;

function linkTo(address: string): string {
  const text = escapeHtml(address);
  return DRAWN.test(address) || safeUrl(address) ? `<a href='${text}'>${text}</a>` : text;
}
