import { dropEarly } from '../../../pure/early';
import { deferredScripts } from '../../core/deferred-scripts';

/** Something to look at: more than the heading of a page, or a dialog. Plug-ins may draw it as well as the app. */
const SCREEN = '#content > :not(.kesto-element-headings), .vrelModal, .popup-classic, .app-not-found';
/** Longer than the start waits for the servers before it says so. */
const LONGEST = 20_000;

/** The ring of the start stays until the first screen stands, and what that doesn't need comes after it. */
export function awaitFirstScreen(): void {
  const stands = (): void => {
    observer.disconnect();
    clearTimeout(timer);
    $('.firstLoader').remove();
    // Not before it is painted. A window out of sight paints nothing, and is served when the hold ends.
    requestAnimationFrame(() =>
      setTimeout(() => {
        dropEarly();
        deferredScripts.release();
      }),
    );
  };
  const observer = new MutationObserver(() => document.querySelector(SCREEN) && stands());
  const timer = setTimeout(stands, LONGEST);
  observer.observe(document.body, { childList: true, subtree: true });
}
