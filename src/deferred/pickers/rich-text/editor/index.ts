import { Jodit } from 'jodit/esm/jodit.js';
// Only these. Left out on purpose: the source view and the fonts, which load from foreign hosts.
import 'jodit/esm/plugins/backspace/backspace.js';
import 'jodit/esm/plugins/bold/bold.js';
import 'jodit/esm/plugins/clean-html/clean-html.js'; // without it, handlers in stored text run
import 'jodit/esm/plugins/delete/delete.js';
import 'jodit/esm/plugins/dtd/dtd.js';
import 'jodit/esm/plugins/enter/enter.js';
import 'jodit/esm/plugins/hotkeys/hotkeys.js';
import 'jodit/esm/plugins/link/link.js';
import 'jodit/esm/plugins/ordered-list/ordered-list.js';
import 'jodit/esm/plugins/paste/paste.js';
import 'jodit/esm/plugins/placeholder/placeholder.js';
import 'jodit/esm/plugins/redo-undo/redo-undo.js';
import 'jodit/esm/plugins/wrap-nodes/wrap-nodes.js';
import { escapeHtml } from '../../../../pure/escape-html';
import { linkForm } from './link-form';
import { toolbar } from './toolbar';

export interface Editor {
  show(markup: string): void;
  focus(): void;
  destroy(): void;
}

const SETTINGS = {
  // The tools are ours, and so are all words: the editor's own popups would lie outside the dialog that holds a form.
  toolbar: false,
  statusbar: false,
  language: 'en',
  link: { formTemplate: linkForm, hotkeys: [], processVideoLink: false },
  askBeforePasteHTML: false,
  defaultActionOnPaste: 'insert_clear_html',
  // Lines that are stored with "<br>" between them would get an empty one too.
  wrapNodes: { exclude: new Set(['hr', 'style']) },
  cleanHTML: {
    // As it comes, it would delete the frames of videos or keep them from playing.
    denyTags: 'script',
    sandboxIframesInContent: false,
    // An emptied text must count as missing.
    collapseEmptyValueToEmptyString: true,
  },
};

/** Each edit begins with one of these, with a key that the editor answers by itself, or with a tool. */
const EDITS = ['beforeinput', 'paste', 'cut', 'drop'];
const EDITING_KEYS = ['Enter', 'Backspace', 'Delete'];

/** Draws tools and text into the widget's element. `changed` hears only what people do. */
export function createEditor(element: JQuery, area: JQuery, changed: (markup: string) => void): Editor {
  // It writes each tidied text into the field that it is made on, so that one stays out of the page.
  const place = $('<textarea>').appendTo('<div>');
  const jodit = Jodit.make(place[0], { ...SETTINGS, placeholder: escapeHtml(area.attr('placeholder')) } as object);
  area.after(jodit.container);
  jodit.e.on('safeHTML', confine);

  const isSource = (): boolean => element.hasClass('shows-source');
  const focus = (): void => (isSource() ? area[0].focus() : jodit.focus());
  function toggleSource(): void {
    element.toggleClass('shows-source');
    if (!isSource()) show(String(area.val()));
    focus();
  }

  const tools = toolbar(jodit, { isSource, toggleSource });
  element.addClass('has-editor').prepend(tools.element);

  // The editor tidies what it is given, at once and again later. That is no reason to save another text.
  let given = '';
  let tidied: string | undefined;
  function show(markup: string): void {
    tools.closeLinkForm();
    given = markup;
    tidied = undefined;
    jodit.value = markup;
    jodit.history.clear(); // or "undo" would bring back the text of another language
  }
  const noteTidied = (): void => {
    tidied ??= jodit.value;
  };
  for (const edit of EDITS) element[0].addEventListener(edit, noteTidied, true);
  element[0].addEventListener('keydown', ({ key }) => EDITING_KEYS.includes(key) && noteTidied(), true);
  tools.element[0].addEventListener('click', noteTidied, true);
  jodit.e.on('beforeCommand', noteTidied, { top: true });

  function report(): void {
    if (tidied !== undefined && !isSource()) changed(jodit.value === tidied ? given : jodit.value);
  }
  jodit.e.on('change', report);
  // Its own word comes a moment late, and a save may not.
  $(jodit.editor).on('input keyup', report);

  show(String(area.val()));

  // Whoever owns the area names it, marks it as wrong or switches it off: the text in its place follows.
  function follow(): void {
    for (const name of ['label', 'labelledby', 'describedby', 'required', 'invalid'])
      $(jodit.editor).attr(`aria-${name}`, area.attr(`aria-${name}`) ?? null);
    const isOff = area.is(':disabled, [readonly]');
    element.toggleClass('is-off', isOff).toggleClass('is-wrong', area.is('[aria-invalid="true"]'));
    jodit.setReadOnly(isOff);
    tools.update();
  }
  const observer = new MutationObserver(follow);
  observer.observe(area[0], { attributes: true });
  $(jodit.editor).attr({ role: 'textbox', 'aria-multiline': 'true', tabindex: 0 });
  follow();

  function destroy(): void {
    observer.disconnect();
    jodit.destruct();
  }
  return { show, focus, destroy };
}

/** The text stands in the app's own page, and guests write some. */
function confine(content: HTMLElement): void {
  // The others would send the page, or its requests, elsewhere. The editor removes scripts too, but only after a pause.
  $(content).find('script, meta, base, link').remove();
  // A form around would save these as its own fields, or leave the text out as covered.
  $(content).find('.vrel-form-block, .prevent').removeAttr('class');
}
