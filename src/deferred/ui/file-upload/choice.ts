import { asButton } from '../../../library/ui/elements/as-button';
import { newElement } from '../../../library/ui/elements/element';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { toast } from '../../../library/ui/toast';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { getFileInformation } from '../files/chip';
import { findFaults, unreadable } from './check';
import { readFiles } from './read';

export interface Listeners {
  /** Hears of each choice, with the id that its tiles and its input carry. */
  onSelected?: ((choice: string) => void) | Unset;
  /** Decides whether a tapped file goes. */
  onPreviewClick?: ((preview: JQuery, event: JQuery.TriggeredEvent, remove: () => void) => void) | Unset;
  onReadText?: ((text: string) => void) | Unset;
}

/** Where the form notes what it has uploaded already. */
export const UPLOADED = 'data-uploaded data-download-urls data-files-length';

const CHOSEN = '.vrel-form-new-value';
export const STORED = '.vrel-form-existing-value';

/** A file lies in its input before anybody knows whether it may stay: until then the input is listed here. */
export const checks = new WeakMap<Element, Promise<unknown>>();

/** Shows the files that an input has just received, and leaves out those that break a rule. */
export function takeChoice(tile: JQuery, input: JQuery, files: File[], listeners: Listeners): void {
  const check = showAndCheck(tile, input, files, listeners).finally(() => checks.delete(input[0]));
  checks.set(input[0], check);
}

async function showAndCheck(tile: JQuery, input: JQuery, files: File[], listeners: Listeners): Promise<void> {
  const choice = random.string(8);
  const isOnlyOne = !input.prop('multiple');
  const earlier = isOnlyOne ? setAside(tile) : $();
  makeFreshInput(tile, input);
  input.attr('data-file-input', choice).hide();
  const isReplaced = (): boolean => !tile.has(input[0]).length;

  const contents = await readFiles(input, files, listeners.onReadText || null);
  if (isReplaced()) return;
  const previews = files.map(({ name }, index) => {
    const preview = makePreview(name, contents[index] ?? '', listeners, () => removeFile(input, preview, index));
    if (isOnlyOne) preview.css('width', 'calc(100% - 20px)');
    return preview.attr({ 'data-file-input': choice, 'data-prop-files': index }).hide();
  });
  if (input.attr('order') === 'desc') tile.append(previews);
  else tile.children('input').first().after(previews);

  const faults = await Promise.all(
    files.map((file, index) => (contents[index] === null ? [unreadable(file)] : findFaults(file, input))),
  );
  if (isReplaced()) return;
  faults.forEach((messages, index) => {
    if (!messages.length) return;
    toast.new(messages.join('<br>'), icon.danger, 'danger', '', 8000);
    previews[index].css('border', '2px solid var(--stop)').trigger('click');
  });
  // An earlier file goes only when another one can take its place.
  if (faults.some((messages) => messages.length)) earlier.not('input').show();
  else earlier.remove();
  tile.find(CHOSEN).filter(':hidden').addClass('animated fadeInDown').show();
  if (listeners.onSelected) listeners.onSelected(choice);
}

/** Hides the file that a tile holds, and returns its parts. One that is still being checked just goes. */
function setAside(tile: JQuery): JQuery {
  for (const input of tile.find('input[data-file-input]'))
    if (checks.has(input)) tile.find(`[data-file-input="${input.dataset.fileInput}"]`).remove();
  return tile.find(`${STORED}, ${CHOSEN}, input[data-file-input]`).add(tile.siblings(STORED)).hide();
}

/** The next choice goes into an input of its own. */
function makeFreshInput(tile: JQuery, input: JQuery): void {
  const next = input.clone(true).val('').appendTo(tile);
  if (input[0] === document.activeElement) next.trigger('focus');
}

function makePreview(name: string, picture: string, { onPreviewClick }: Listeners, remove: () => void): JQuery {
  const preview = getFileInformation(name, false, true, true, picture);
  if (!onPreviewClick)
    preview.attr('aria-label', `${label('remove')}: ${name}`).append(newElement('i', '', 'ion-close error-red closer'));
  return asButton(preview).on('click', (event) => {
    if (onPreviewClick) onPreviewClick(preview, event, remove);
    else remove();
  });
}

/** The files of an input that are neither refused nor removed, each with its tile. */
export function keptFiles(input: HTMLInputElement): { file: File; preview: JQuery }[] {
  const removed: number[] = parseJson(input.getAttribute('data-deleted-files'), false, true);
  const previews = $(input).siblings(`${CHOSEN}[data-file-input="${input.dataset.fileInput}"]`);
  return [...(input.files ?? [])]
    .map((file, index) => ({ file, preview: previews.filter(`[data-prop-files="${index}"]`) }))
    .filter((_kept, index) => !removed.includes(index));
}

/** The files of an input can't be changed, so it lists those that the form must leave out. */
function removeFile(input: JQuery, preview: JQuery, index: number): void {
  const removed: number[] = [...parseJson(input.attr('data-deleted-files'), false, true), index];
  input.removeAttr(UPLOADED).attr('data-deleted-files', JSON.stringify(removed));
  if (removed.length === input.prop('files').length) input.remove();
  preview.remove();
  dropSecondPress();
}
