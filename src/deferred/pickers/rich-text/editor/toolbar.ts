import type { Jodit } from 'jodit/esm/jodit.js';
import { div } from '../../../../library/ui/elements/element';
import { linkEditing } from './link-form';

interface SourceView {
  isSource(): boolean;
  toggleSource(): void;
}

/** The row of tools above the text. Each shows whether it holds where the cursor stands. */
export function toolbar(jodit: Jodit, { isSource, toggleSource }: SourceView) {
  const row = div('kesto-rich-text-tools');
  const element = div('', row);
  const links = linkEditing(jodit, element);

  const isIn = (tags: string) => (): boolean => {
    const node = jodit.s.current() ?? [];
    return !isSource() && jodit.editor.contains($(node).closest(tags, jodit.editor)[0] ?? null);
  };
  const command = (name: string) => () => {
    jodit.s.focus();
    jodit.execCommand(name);
  };
  const tools = [
    { name: 'bold', title: 'rich_text_bold', holds: isIn('strong, b'), use: command('bold') },
    { name: 'italic', title: 'rich_text_italic', holds: isIn('em, i'), use: command('italic') },
    { name: 'list', title: 'list', holds: isIn('ul'), use: command('insertUnorderedList') },
    { name: 'link', title: 'link', holds: isIn('a'), use: links.toggle },
    { name: 'source', title: 'rich_text_source', holds: isSource, use: toggleSource },
  ].map((tool) => {
    const title = label(tool.title);
    const button = $('<button type="button">').attr({ 'data-tool': tool.name, 'aria-label': title, title });
    // The text keeps the focus, and with it its selection and a phone's keyboard.
    button.on('mousedown', (event) => event.preventDefault());
    button.on('click', () => {
      if (tool.name !== 'link') links.cancel();
      tool.use();
      update();
    });
    return { ...tool, button: button.appendTo(row) };
  });

  function update(): void {
    for (const { name, holds, button } of tools)
      button
        .attr('aria-pressed', String(holds()))
        .prop('disabled', jodit.getReadOnly() || (isSource() && name !== 'source'));
  }
  jodit.e.on('change keyup mouseup touchend focus', update);

  return { element, update, closeLinkForm: links.close };
}
