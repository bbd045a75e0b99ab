import type { Jodit } from 'jodit/esm/jodit.js';

/** Asks, inside `place`, for the address of the selected words or of the link that the cursor stands in. */
export function linkEditing(jodit: Jodit, place: JQuery) {
  let open: { form: JQuery; selection: Range } | undefined;

  function toggle(): void {
    if (open) {
      cancel();
      return;
    }
    jodit.s.focus();
    const [count, index] = [links().length, links().index($(jodit.s.current() ?? []).closest('a', jodit.editor))];
    const form = $<HTMLElement>(jodit.e.fire('generateLinkForm.link', jodit.s.current(), done));
    open = { form, selection: jodit.s.range.cloneRange() };
    form.on('keydown keyup', (event) => {
      if (event.key !== 'Enter' && event.key !== 'Escape') return;
      event.stopPropagation(); // they are not meant for the form or dialog around
      if (event.key === 'Escape' && event.type === 'keyup') cancel();
    });
    form[0].querySelector('[ref=unlink]')?.addEventListener('click', () => unlinkAgain(index, count));
    form.appendTo(place).find('input').trigger('focus');
  }

  const links = (): JQuery => $(jodit.editor).find('a');

  /** A text that was tidied while the form stood open is written anew: the editor then misses its link, the cursor too. */
  function unlinkAgain(index: number, countBefore: number): void {
    if (index < 0 || links().length < countBefore) return;
    links().eq(index).contents().unwrap();
    jodit.setEditorValue(); // `synchronizeValues` is throttled, and the editor has only just called it
  }

  function done(): void {
    close();
    jodit.s.focus();
  }

  function cancel(): void {
    if (open) jodit.s.selectRange(open.selection);
    close();
  }

  function close(): void {
    const form = open?.form;
    open = undefined;
    form?.remove();
  }
  // The form remembers the text as it was when it opened, and would put that back over what is typed meanwhile.
  $(jodit.editor).on('focus', close);

  return { toggle, cancel, close };
}

/** The editor fills and answers this form; it finds the parts by their `ref`. */
export function linkForm(): HTMLElement {
  const address = $('<input type="url" ref="url_input" placeholder="https://" required>');
  const buttons = [
    $('<button type="button" ref="unlink" class="kesto-btn">').text(label('remove')),
    $('<button type="submit" class="kesto-btn button-blue">').text(label('apply')),
    $('<span ref="insert" hidden>'), // the editor writes an English word into this one
  ];
  return $('<form class="kesto-rich-text-link">').append(address.attr('aria-label', label('link')), buttons)[0];
}
