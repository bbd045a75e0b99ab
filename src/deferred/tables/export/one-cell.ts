import type { Content } from '../../../library/ui/elements/element';
import { escapeHtml } from '../../../pure/escape-html';
import { canOpen } from '../../ui/files/open';
import { markupOf } from '../cells/markup';
import { shownMarkup } from './file-texts';

const INLINE = /^(a|abbr|b|code|em|font|i|kesto-label|mark|s|small|span|strong|sub|sup|u)$/;

/** Marks where a block begins or ends. Text can't hold it, since it is escaped. */
const EDGE = '<hr>';

/**
 * Only the words, links and pictures of a value, with "<br>" between its lines. Of paragraphs and inner tables
 * spreadsheet programs make further cells, which nobody has marked as text: there they would calculate "=1+1".
 */
export function inOneCell(value: Content): string {
  const markup = markupOf(value);
  if (!markup.includes('<')) return markup;
  const blocks = inside(shownMarkup(markup)).split(EDGE);
  return blocks.filter((block) => block.trim()).join('<br>');
}

const inside = (parent: Node): string => Array.from(parent.childNodes, flattened).join('');

function flattened(node: Node): string {
  if (node.nodeType === Node.TEXT_NODE) return escapeHtml(node.textContent);
  if (node.nodeType !== Node.ELEMENT_NODE) return '';
  const element = node as Element;
  const tag = element.localName;
  if (tag === 'style' || tag === 'script') return '';
  if (tag === 'br') return '<br>';

  const address = fullAddress(element.getAttribute(tag === 'img' ? 'src' : 'href') ?? '');
  if (tag === 'img') return address && `<img src="${escapeHtml(address)}">`;
  if (tag === 'a' && address) return `<a href="${escapeHtml(address)}">${inside(element)}</a>`;
  return INLINE.test(tag) ? inside(element) : EDGE + inside(element) + EDGE;
}

/** In a file "//host/share" names a folder of the network, and whoever keeps it may be sent a login. */
function fullAddress(given: string): string {
  const { protocol, origin } = location;
  const address = given.startsWith('//') ? protocol + given : given.replace(/^(?=\/)/, origin);
  return canOpen(address) ? address : '';
}
