import { div } from '../../../../library/ui/elements/element';
import { type RichText, richText } from '../../../pickers/rich-text';
import type { Form } from '../../form';

/** Puts the editor on the area that is being drawn. Until it stands, the field is covered and stays out of a save. */
export function addEditor(form: Form, area: JQuery, stored: string, onChange: (markup: string) => void): void {
  const { block, min_height, focus } = form.current;
  const cover = div('prevent tiny kesto-is-loading').appendTo(form.helpers.getBlock(block));
  area.attr('id', random.string(8)).addClass('has-tiny').data('stored', stored);
  const editor = richText(area.val(stored), { height: min_height, onChange, onReady: () => cover.remove() });
  if (typeof focus === 'function') editor.element.on('focusin', '[contenteditable]', () => void focus());
}

export const editorOf = (area: JQuery): RichText | undefined => area.data('richText');

/** Businesses paste embed code between their words, and it must work: whoever shows a stored text sanitises it. */
export const withLiveTags = (markup: string): string => markup.replace(/&lt;/g, '<').replace(/&gt;/g, '>');

/** A text that nobody has edited goes back as it came. */
export function collectMarkup(area: JQuery, editor: RichText): string {
  const stored: string = area.data('stored');
  // Areas write every line break in one way.
  return editor.get() === stored.replace(/\r\n?/g, '\n') ? stored : withLiveTags(editor.get());
}
