import { newElement } from '../../../library/ui/elements/element';
import { onDemand } from '../../on-demand';
import { whenRemoved } from '../../ui/when-removed';
import type { Editor } from './editor';

/**
 * Puts an editor for code into a container. Until its script has come, and for good when that fails, a plain area holds
 * the text. `save` hears the keys that save.
 */
export function codeEditor(
  container: JQuery,
  language: string,
  text: string,
  save: (text: string) => void,
): { get(): string } {
  const area = newElement('textarea').attr({ spellcheck: 'false', 'aria-label': language }).val(text);
  let editor: Editor | undefined;
  let isGone = false;
  const get = (): string => editor?.get() ?? String(area.val());

  container.addClass('kesto-code-editor').append(area);
  container.on('keydown', (event) => {
    if (event.key !== 's' || !(event.ctrlKey || event.metaKey)) return;
    event.preventDefault();
    save(get());
  });
  whenRemoved(container, () => {
    isGone = true;
    editor?.destroy();
  });
  onDemand(
    'code-editor',
    ({ createEditor }) => {
      if (isGone) return;
      editor = createEditor(area[0] as HTMLTextAreaElement, language);
      area.remove();
    },
    () => {},
  );
  return { get };
}
