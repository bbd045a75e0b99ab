import type { Config } from 'dompurify';
import { PLAYERS } from '../../pure/settings';
import { deferredScripts } from './deferred-scripts';

/** It keeps the app's own elements and the known video players. */
const LOOKS: Config = {
  ADD_TAGS: ['iframe'],
  ADD_ATTR: ['allow', 'allowfullscreen', 'frameborder', 'scrolling', 'target'],
  CUSTOM_ELEMENT_HANDLING: { tagNameCheck: /^kesto-/ },
  FORBID_TAGS: ['form'], // browsers fill in the password that they keep for this host
  FORCE_BODY: true, // or style sheets at the start would get lost
};

const KINDS: Record<'document' | 'part' | 'words', Config> = {
  /** With its style sheets: what a business has made. */
  document: LOOKS,
  /** Nothing in it reaches, or covers, what stands around it. */
  part: { ...LOOKS, FORBID_TAGS: ['form', 'style'] },
  /** Plain formatting, which is all that people need who type a name or a note. */
  words: {
    ALLOWED_TAGS: [
      'b',
      'strong',
      'i',
      'em',
      'u',
      's',
      'small',
      'sub',
      'sup',
      'br',
      'p',
      'div',
      'span',
      'ul',
      'ol',
      'li',
    ],
    ALLOWED_ATTR: [],
    ALLOW_ARIA_ATTR: false,
    ALLOW_DATA_ATTR: false,
  },
};

/** Markup from outside, without anything that could run. */
export function safeMarkup(markup: unknown, kind: keyof typeof KINDS = 'part'): string {
  const text = String(markup ?? '');
  // Most texts hold no markup, and tables ask for thousands of them.
  if (!text.includes('<')) return text;
  const { DOMPurify } = deferredScripts.now('sanitizer');
  DOMPurify.addHook('uponSanitizeElement', removeForeignFrame);
  if (kind === 'part') DOMPurify.addHook('afterSanitizeAttributes', keepInPlace);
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
