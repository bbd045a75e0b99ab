import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { asLength } from '../../../pure/length';
import { isUnset, type Unset } from '../../../pure/nothing';
import { onDemand } from '../../on-demand';
import { whenRemoved } from '../../ui/when-removed';
import type { Editor } from './editor';

export interface RichTextOptions {
  /** The least height of the whole, in px or as a length. */
  height?: number | string | Unset;
  /** Somebody has changed the text, by whatever means. `set` is no change. */
  onChange?: (markup: string) => void;
  /** The cover is gone: the editor stands, or the plain area in its place. */
  onReady?: () => void;
}

export interface RichText {
  /** Holds the area, and has taken its place. */
  element: JQuery;
  /** As long as nobody has edited it, the very text that was given. Not sanitised: it may hold embed code. */
  get(): string;
  set(markup: string): void;
  focus(): void;
}

/**
 * Puts an editor on a text area, which needn't be in the page yet, and keeps it as the area's data "richText". The area
 * always holds the markup: it shows as the editor's source view, and by itself when the editor can't be loaded.
 */
export function richText(area: JQuery, { height, onChange, onReady }: RichTextOptions = {}): RichText {
  const element = div('kesto-rich-text');
  if (!isUnset(height)) element.css('min-height', asLength(height));
  area.before(element).appendTo(element);

  let text = String(area.val() ?? '');
  let editor: Editor | undefined;
  let isGone = false;

  function changed(markup: string): void {
    if (markup === text) return;
    text = markup;
    if (area.val() !== markup) area.val(markup);
    onChange?.(markup);
  }

  function load(): void {
    const cover = div('kesto-rich-text-cover kesto-is-waiting');
    element.children('.kesto-rich-text-failed').remove();
    element.append(cover).attr('aria-busy', 'true');
    const uncover = (show: () => void): void => {
      if (isGone) return;
      cover.remove();
      element.removeAttr('aria-busy');
      show();
      // Never before the caller has got its result.
      if (onReady) queueMicrotask(onReady);
    };
    onDemand(
      'rich-text',
      ({ createEditor }) => uncover(() => (editor = createEditor(element, area, changed))),
      () => uncover(offerRetry),
    );
  }

  function offerRetry(): void {
    const note = div('kesto-rich-text-failed', [div('', label('rich_text_failed')), btn('', label('retry'), load)]);
    element.append(note.attr('role', 'alert'));
  }

  area.on('input', () => changed(String(area.val())));
  whenRemoved(element, () => {
    isGone = true;
    editor?.destroy();
  });
  load();

  const widget: RichText = {
    element,
    get: () => text,
    set(markup) {
      text = markup;
      area.val(markup);
      editor?.show(markup);
    },
    focus: () => (editor ?? area[0]).focus(),
  };
  area.data('richText', widget);
  return widget;
}
