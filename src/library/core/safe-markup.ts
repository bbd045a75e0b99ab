import { PLAYERS } from '../../pure/settings';
import { deferredScripts } from './deferred-scripts';

/** Markup from outside, without anything that could run: it keeps the app's own elements and the known video players. */
export function safeMarkup(markup: unknown, without: string[] = []): string {
  const text = String(markup ?? '');
  // Most texts hold no markup, and tables ask for thousands of them.
  if (!text.includes('<')) return text;
  const { DOMPurify } = deferredScripts.now('sanitizer');
  DOMPurify.addHook('uponSanitizeElement', removeForeignFrame);
  const safe = DOMPurify.sanitize(text, {
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['allow', 'allowfullscreen', 'frameborder', 'scrolling', 'target'],
    CUSTOM_ELEMENT_HANDLING: { tagNameCheck: /^kesto-/ },
    FORBID_TAGS: ['form', ...without], // browsers fill in the password that they keep for this host
    FORCE_BODY: true, // or style sheets at the start would get lost
  });
  DOMPurify.removeHook('uponSanitizeElement', removeForeignFrame);
  return safe;
}

function removeForeignFrame(node: Node): void {
  if (!(node instanceof HTMLIFrameElement)) return;
  const isPlayer = Object.values(PLAYERS).some((player) => node.src.startsWith(player));
  if (!isPlayer) node.remove();
}
