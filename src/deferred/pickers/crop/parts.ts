import { cropper } from '../../../library/core/cropper';
import { btn } from '../../../library/ui/elements/button';
import { type Attributes, div } from '../../../library/ui/elements/element';
import { img } from '../../../library/ui/elements/img';
import { toast } from '../../../library/ui/toast';
import { labelWith } from '../../../pure/label-with';
import { asLength } from '../../../pure/length';
import { isUnset, type Unset } from '../../../pure/nothing';
import { fileUpload } from '../../ui/file-upload';
import { wrongType } from '../../ui/file-upload/check';

/** What both croppers are made of. */

export type Length = string | number;

export interface Size {
  width: number;
  height: number;
}

export const UPLOAD_MARKS = 'data-uploaded data-download-urls';

/** The room of the cropper, which also tells how large its result shall be. */
export function cropArea(height: Length | Unset, target: Size, attributes: Attributes): JQuery {
  const area = div('kesto-crop-area').css('height', asLength(height || ''));
  // Not by `$`, for which `required: 0` is required.
  for (const [name, value] of Object.entries({ cropWidth: target.width, cropHeight: target.height, ...attributes }))
    if (!isUnset(value)) area[0].setAttribute(name, String(value));
  return area;
}

export function targetOf(area: JQuery): Size {
  return { width: Number(area.attr('cropWidth')) || 0, height: Number(area.attr('cropHeight')) || 0 };
}

/** The tile for choosing a file, without its checks and previews. A dialog that is closed without one changes nothing. */
export function chooser(onFile: (input: HTMLInputElement) => void): { tile: JQuery; input: HTMLInputElement } {
  const tile = fileUpload('', { accept: 'image/*' });
  const [input] = tile.find<HTMLInputElement>('input');
  $(input)
    .off()
    .on('change', () => void (input.files?.length && onFile(input)));
  return { tile, input };
}

/** Hands over the first file of an input as a data address; the empty text when it can't be read. */
export function readInput(input: HTMLInputElement | JQuery, callback: (address: string) => void): void {
  if (!$(input).prop('files')?.length) return;
  cropper.readInput(
    input,
    (address) => callback(address),
    0,
    () => callback(''),
  );
}

/** Whoever has chosen a picture hears at once that it can't be used, or would only miss it later. Returns the words. */
export function tellFault(file: File | undefined, isUnreadable: boolean): string {
  const words = file && isUnreadable ? wrongType(file) : label('upload_error_title');
  toast.new(words, icon.danger, 'danger', '', 8000);
  return words;
}

/** Pictures to choose from. */
export function sourceList(sources: string[] | Unset, choose: (source: string) => void): JQuery {
  if (!Array.isArray(sources) || !sources.length) return $();
  const buttons = sources.map((source, index) => {
    const name = labelWith('picture_number', { '%number%': index + 1 });
    return btn('', img(source), () => choose(source), { 'aria-label': name, 'data-source': source });
  });
  return div('kesto-crop-sources', buttons);
}

export function markSource(list: JQuery, source: string): void {
  for (const button of list.children()) button.setAttribute('aria-pressed', String(button.dataset.source === source));
}
