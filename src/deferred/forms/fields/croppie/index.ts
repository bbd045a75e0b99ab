import { isOn } from '../../../../pure/flag';
import { own } from '../../../../pure/own';
import { tellHook } from '../../../expressions/hook-code';
import type { Size } from '../../../pickers/crop/parts';
import { CropWidget } from '../../../pickers/crop/widget';
import { blockOf, findBlock, findBlockNear } from '../../blocks';
import { element } from '../../element';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';
import { refuse } from '../../saving/errors';
import {
  forgetUpload,
  markUploaded,
  noteOriginal,
  storeFirst,
  type Upload,
  uploadedAddress,
} from '../../saving/uploads';
import { recordOf } from '../../values';
import { boxLength, cropSize } from './size';

interface Field {
  widget: CropWidget;
  /** The address that the record has. It stays until there is a new picture, or somebody takes the old one away. */
  stored: string;
  /** The uncropped file that is uploaded already. */
  original?: File;
}

/** A picture that is cut to size before it is stored. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const target = cropSize(option);
  const stored: string = form.helpers.getVal() || '';
  const originalKey = form.isEdit && option('croppie_upload_original_file');
  const source = (originalKey && own(recordOf(form), originalKey)) || stored || option('src');
  const cover = form.isEdit && source ? addCover(blockOf(form.current.block) as HTMLElement) : undefined;

  const changed = (): void => {
    forgetUpload(widget.element);
    if (!cover?.parentNode) form.helpers.changed(widget.element); // else the stored picture has only been loaded
  };
  const widget: CropWidget = new CropWidget({
    width: boxLength(option('container_width'), target.width),
    height: boxLength(option('container_height'), target.height),
    target,
    source,
    sources: option('src_list'),
    attributes: {
      'data-vrel-folder': option('upload_folder'),
      required: isOn(option('required')) ? 1 : 0,
      enableResize: option('crop_enableResize'),
    },
    keepsRatio: true,
    hasSettings: !isOn(option('noButtons')),
    hasChangeButton: !isOn(option('noUploadButton')),
    hasCentreButton: !isOn(option('noButtons')) || isOn(option('enableHelperButtons')),
    onFile: changed,
    onCrop(box) {
      tellHook(option('keyUp'));
      noteBox(form, widget, option('onCroppie'), box);
      changed();
    },
  });
  const field: Field = { widget, stored };
  return widget.element.toggleClass('is-centred', !isOn(option('left_align'))).data('field', field);
}

/** Keeps a picture that nobody has touched out of the values. Dragging, zooming and dropping a file are no clicks. */
function addCover(block: HTMLElement): HTMLElement {
  const cover = block.appendChild(element('div', { class: 'prevent main-preventer displayNone' }));
  for (const type of ['click', 'cropstart', 'zoom', 'change'])
    block.addEventListener(type, () => cover.remove(), { capture: true, once: true });
  return cover;
}

function noteBox(form: Form, widget: CropWidget, key: string | false, { width, height }: Size): void {
  const here = blockOf(widget.element);
  const block = here && key && findBlockNear(form, here, key);
  const text = JSON.stringify({ w: width, h: height });
  if (block) $(block).find('input').attr({ value: text, val: text }).val(text);
}

export function collect(form: Form): string {
  if (form.easyCollectActive) return '';
  const root = form.form_collect.current;
  const option = optionsOf(form, root);
  const field: Field = root.find('[data-crop-id]').data('field');
  const { widget } = field;
  if (form.saving) awaitChoice(form, widget);
  if (form.saving && widget.fault) {
    refuse(form, `text:${widget.fault}`);
    widget.fault = ''; // the next press does without the picture
  }
  const missing = form.saving ? [...missingCrop(field, option), ...missingOriginal(form, field, option)] : [];
  storeFirst(form, missing);

  const address = uploadedAddress(widget.container) ?? (widget.state === 'empty' ? '' : field.stored);
  if (!address && !missing.length && isOn(option('required'))) refuse(form, 'missing_file');
  return address;
}

export const defaults = {
  crop_enableResize: false,
  crop_type: 'square',
  crop_width: 200,
  crop_height: 200,
  upload_folder: 'uploads',
};

/** A press right after a choice waits until it is known whether the file is a picture. */
function awaitChoice(form: Form, widget: CropWidget): void {
  if (widget.state !== 'loading' || !widget.isChosen) return;
  const { current_callback } = form.form_collect;
  widget.getResult(() => form.steps.collect_data(form.container, 1, current_callback));
  throw new Error('Uploading');
}

function missingCrop({ widget }: Field, option: Options): Upload[] {
  if (widget.state !== 'cropping' || uploadedAddress(widget.container)) return [];
  // A stored picture that can't be exported stays as it is. A chosen one fails.
  const content = widget.result();
  if (!content && !widget.isChosen) return [];
  const stored = (address: string): void => markUploaded(widget.container, address);
  return [{ source: widget.element[0], content, folder: option('upload_folder'), stored }];
}

function missingOriginal(form: Form, field: Field, option: Options): Upload[] {
  const { file } = field.widget;
  const key = option('croppie_upload_original_file');
  if (!file || file === field.original || !key || !findBlock(form, key)) return [];
  const stored = (address: string): void => {
    if (field.widget.file !== file) return;
    field.original = file;
    noteOriginal(form, field.widget.element, key, address);
  };
  return [{ source: file, content: file, folder: option('upload_folder'), stored }];
}
