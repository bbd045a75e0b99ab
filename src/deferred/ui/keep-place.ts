const CONTROLS = 'a, button, input, select, textarea, [tabindex]';

/**
 * Who works with the keyboard goes on where they were, though all of it is drawn anew. It is called before that, and
 * returns what then focuses the control that has taken the place of theirs.
 */
export function keepPlace(within: JQuery): () => void {
  const controls = (): JQuery => within.find(CONTROLS).filter(':visible');
  const focused = within.find(':focus-visible');
  const place = focused.length ? controls().index(focused) : -1;
  return () => {
    // They may have gone on meanwhile.
    if (place < 0 || document.activeElement !== document.body) return;
    const now = controls();
    (now[place] ?? now[0])?.focus({ preventScroll: true });
  };
}
