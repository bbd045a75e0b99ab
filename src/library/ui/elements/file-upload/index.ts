import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { asButton } from '../as-button';
import { type Attributes, div, newElement } from '../element';
import { icon } from '../icon';
import { findFaults } from './check';
import { makePreviews } from './preview';

interface Listeners {
  /** Hears of each choice, with the number under which its files stand in the tile. */
  onSelected?: ((choice: string) => void) | null;
  /** Decides whether a tapped file goes. */
  onPreviewClick?: ((preview: JQuery, event: JQuery.TriggeredEvent, remove: () => void) => void) | null;
  onReadText?: ((text: string) => void) | null;
}

/** Where the form notes what it has uploaded already. */
const UPLOADED = 'data-uploaded data-download-urls data-files-length';
const CHOSEN = '.vrel-form-new-value';
const STORED = '.vrel-form-existing-value';

/**
 * A tile for choosing files. It checks them by the rules on its input, shows them, and keeps them in hidden inputs,
 * one for each choice, from which the form uploads them when it is saved.
 */
export function fileUpload(
  name: string,
  attributes?: Attributes,
  onChange?: ((value: any, input: JQuery, event: JQuery.TriggeredEvent) => void) | null | '',
  classes = '',
  onSelected?: Listeners['onSelected'],
  onPreviewClick?: Listeners['onPreviewClick'],
  onReadText?: Listeners['onReadText'],
): JQuery {
  const invitation = vrel.helpers.getText({ en: 'Click here to upload', de: 'Klicke hier um hochzuladen' });
  const input = newElement('input', '', '', { 'aria-label': invitation, ...(attributes || {}), name, type: 'file' });
  input.prop('multiple', isOn(attributes ? attributes.multiple : false));
  const prompt = div('alert m-0 p-5', [icon(`${globalThis.icon.add} color-blue f-50`), newElement('span', invitation)]);
  const tile = div(`input-type-file ${classes}`.trim(), [prompt, input]);

  prompt.on('click', () => tile.children<HTMLInputElement>('input[type=file]').last()[0].click());
  // A fresh input takes these over, so they ask the event for theirs.
  if (onChange) input.on('keyup change', (event) => onChange($(event.target).val(), $(event.target), event));
  input.on('change', ({ target }) => {
    const { files } = target as HTMLInputElement;
    $(target).removeAttr(UPLOADED);
    if (files?.length) take(tile, $(target), [...files], { onSelected, onPreviewClick, onReadText });
    else prompt.removeAttr('class').html(icon(globalThis.icon.add));
  });
  return tile;
}

async function take(tile: JQuery, input: JQuery, files: File[], listeners: Listeners): Promise<void> {
  const choice = random.string(8);
  const isMultiple = input.prop('multiple');
  if (!isMultiple) {
    tile.find(`${CHOSEN}, ${STORED}, input[data-file-input]`).remove();
    tile.siblings(`${CHOSEN}, ${STORED}`).remove();
  }
  const next = input.clone(true).val('').appendTo(tile);
  if (input[0] === document.activeElement) next.trigger('focus');
  input.attr('data-file-input', choice).hide();
  const isReplaced = (): boolean => !tile.has(input[0]).length;

  const previews = await makePreviews(input, files, listeners.onReadText);
  if (isReplaced()) return;
  previews.forEach((preview, index) => {
    const remove = (): void => removeFile(input, preview, index);
    preview.attr({ 'data-file-input': choice, 'data-prop-files': index }).hide();
    if (!isMultiple) preview.css('width', 'calc(100% - 20px)');
    asButton(preview).on('click', (event) => {
      if (listeners.onPreviewClick) listeners.onPreviewClick(preview, event, remove);
      else remove();
    });
    if (!listeners.onPreviewClick) preview.append(newElement('i', '', 'ion-close error-red closer'));
  });
  if (input.attr('order') === 'desc') tile.append(previews);
  else tile.children('input').first().after(previews);

  const faults = await Promise.all(files.map((file) => findFaults(file, input)));
  if (isReplaced()) return;
  faults.forEach((messages, index) => {
    if (!messages.length) return;
    vrel.toast.new(messages.join('<br>'), globalThis.icon.danger, 'danger', '', 8000);
    previews[index].css('border', '2px solid var(--stop)').trigger('click');
  });
  tile.find(CHOSEN).filter(':hidden').addClass('animated fadeInDown').show();
  listeners.onSelected?.(choice);
}

/** The files of an input can't be changed, so it lists those that the form must leave out. */
function removeFile(input: JQuery, preview: JQuery, index: number): void {
  const removed: number[] = [...parseJson(input.attr('data-deleted-files'), false, true), index];
  input.removeAttr(UPLOADED).attr('data-deleted-files', JSON.stringify(removed));
  if (removed.length === input.prop('files').length) input.remove();
  preview.remove();
}
