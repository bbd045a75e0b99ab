import type { Config } from 'dompurify';
import { PLAYERS } from '../../pure/deployment';
import { deferredScripts } from './deferred-scripts';

/** It keeps the app's own elements and the known video players. */
const LOOKS: Config = {
  ADD_TAGS: ['iframe'],
  ADD_ATTR: ['allow', 'allowfullscreen', 'frameborder', 'scrolling', 'target'],
  CUSTOM_ELEMENT_HANDLING: { tagNameCheck: /^kesto-/ },
  FORBID_TAGS: ['form'], // browsers fill in the password that they keep for this host
  FORCE_BODY: true, // or style sheets at the start would get lost
};

const WORDS = 'b strong i em u s small sub sup br p div span ul ol li'.split(' ');
const BLOCKS = 'h1 h2 h3 h4 h5 h6 hr blockquote pre code font center strike del ins mark dl dt dd'.split(' ');
/** Without `details`, which would hide what stands in it, on paper too. */
const SECTIONS = 'address article aside footer header main section summary'.split(' ');
const TABLES = 'table caption colgroup col thead tbody tfoot tr th td'.split(' ');
const MEDIA = 'a img figure figcaption iframe video audio source'.split(' ');
const LOOKS_OF_WORDS = 'style align color face size lang dir start type'.split(' ');
const LOOKS_OF_TABLES = 'width height valign border bgcolor cellpadding cellspacing colspan rowspan span'.split(' ');
const LOOKS_OF_MEDIA = 'href src alt title controls allow allowfullscreen frameborder'.split(' ');

const KINDS: Record<'document' | 'part' | 'rich' | 'words', Config> = {
  /** With its style sheets: what a business has made. */
  document: LOOKS,
  /** Nothing in it reaches, or covers, what stands around it. */
  part: { ...LOOKS, FORBID_TAGS: ['form', 'style'] },
  /** What people write with an editor. Nothing in it looks or works like a part of the app. */
  rich: {
    ALLOWED_TAGS: [...WORDS, ...BLOCKS, ...SECTIONS, ...TABLES, ...MEDIA],
    ALLOWED_ATTR: [...LOOKS_OF_WORDS, ...LOOKS_OF_TABLES, ...LOOKS_OF_MEDIA],
    ALLOW_ARIA_ATTR: false,
    ALLOW_DATA_ATTR: false,
  },
  /** Plain formatting, which is all that people need who type a name or a note. */
  words: { ALLOWED_TAGS: WORDS, ALLOWED_ATTR: [], ALLOW_ARIA_ATTR: false, ALLOW_DATA_ATTR: false },
};

/** Markup from outside, without anything that could run. */
export function safeMarkup(markup: unknown, kind: keyof typeof KINDS = 'part'): string {
  const text = String(markup ?? '');
  // Most texts hold no markup, and tables ask for thousands of them.
  if (!text.includes('<')) return text;
  const { DOMPurify } = deferredScripts.now('sanitizer');
  DOMPurify.addHook('uponSanitizeElement', removeForeignFrame);
  if (kind === 'part' || kind === 'rich') DOMPurify.addHook('afterSanitizeAttributes', keepInPlace);
  if (kind === 'rich') DOMPurify.addHook('afterSanitizeAttributes', openBeside);
  const safe = DOMPurify.sanitize(text, KINDS[kind]);
  DOMPurify.removeAllHooks();
  return safe;
}

function removeForeignFrame(node: Node): void {
  if (!(node instanceof HTMLIFrameElement)) return;
  const isPlayer = Object.values(PLAYERS).some((player) => node.src.startsWith(player));
  if (!isPlayer) node.remove();
}

function keepInPlace(element: Element): void {
  const { style } = element as HTMLElement;
  if (style?.position && !['static', 'relative'].includes(style.position)) style.removeProperty('position');
}

/** The page itself may be a station at work. */
function openBeside(element: Element): void {
  if (!element.hasAttribute('href')) return;
  element.setAttribute('target', '_blank');
  element.setAttribute('rel', 'noopener');
}
