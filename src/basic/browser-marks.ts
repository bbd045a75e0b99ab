import { isEdge, isFirefox, isIEnew, isIEold } from './browser';
import { random } from './random';

/** What scrolls in Firefox, which doesn't let style sheets draw its scrollbars. */
const SCROLLERS = [
  '.subheader .content',
  '#main',
  '.todo',
  '.vrel-full-menu',
  '.menu-navigation',
  '.PopUp .content',
  'iframe',
  'textarea[name="chat-input"]',
  '.PopUp.social .popup-container',
  '.vrelModal .vrelModal-wrap',
].map((selector) => `${selector}:not(.vrel-ps-init)`);

/** Names the browser in the page, for the style sheets. */
export function markBrowser(): void {
  if (isFirefox()) {
    document.body.dataset.browser = 'firefox';
    setInterval(drawScrollbars, 1000);
  }
  const root = document.documentElement;
  if (isIEnew() || isIEold()) root.dataset.browser = 'IE';
  if (isEdge()) root.dataset.browser = 'edge';
  if (isSafari(navigator.userAgent)) root.dataset.browser = 'Safari';
}

/** Nearly all browsers say "Safari". Only that one says it right behind its version. */
const isSafari = (agent: string): boolean => /like Gecko\) Version\/[\d.]+ (Mobile\/\w+ )?Safari\/[\d.]+$/.test(agent);

function drawScrollbars(): void {
  for (const element of document.querySelectorAll<HTMLElement>(SCROLLERS.join())) {
    element.dataset.vrelPsId ??= random.string(20);
    vrel.plugins.customScrollbar(`[data-vrel-ps-id="${element.dataset.vrelPsId}"]`, 1, true);
  }
}
