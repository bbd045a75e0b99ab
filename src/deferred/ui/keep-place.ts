import { focusedBelow, hasRing, replaceInFocus } from '../../library/ui/focus';

const CONTROLS = 'a, button, input, select, textarea, [tabindex]';

/**
 * Who works with the keyboard goes on where they were, though all of it is drawn anew, also under a dialog. It is
 * called before that, and returns what then focuses the control that has taken the place of theirs. Where controls may
 * come and go, `nameOf` tells that one from others. What has no name keeps no focus.
 */
export function keepPlace(within: JQuery, nameOf?: (control: Element) => string | undefined): () => void {
  const controls = (): JQuery => within.find(CONTROLS).filter(':visible');
  const focused =
    within.find(':focus').toArray().find(hasRing) ?? focusedBelow().find((element) => within.has(element).length);
  const name = focused && nameOf?.(focused);
  const place = focused && (name || !nameOf) ? controls().index(focused) : -1;
  return () => {
    if (place < 0) return;
    const now = controls();
    const successor = nameOf ? now.toArray().find((control) => nameOf(control) === name) : (now[place] ?? now[0]);
    replaceInFocus(focused, successor);
    // They may have gone on meanwhile.
    if (document.activeElement === document.body) successor?.focus({ preventScroll: true });
  };
}
