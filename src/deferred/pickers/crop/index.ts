import type { Attributes } from '../../../library/ui/elements/element';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { type Length, readInput } from './parts';
import { CropWidget } from './widget';

export { frameCropper } from './frame';

/** The crop widget, as plug-ins know it. */
export const cropper = {
  /** `onChange` gets the input when a file is chosen, and height and width of the box whenever the crop changes. */
  ele(
    _shape: unknown,
    width: Length | Unset,
    height: Length | Unset,
    cropWidth: Length | Unset,
    cropHeight: Length | Unset,
    source?: string | Unset,
    sources?: string[] | Unset,
    attributes?: Attributes,
    onChange?: ((inputOrHeight: any, width?: number) => void) | Unset,
    keepsRatio?: unknown,
    noSettings?: unknown,
    noChangeButton?: unknown,
    withCentreButton?: unknown,
  ): JQuery {
    return new CropWidget({
      width,
      height,
      target: { width: Number(cropWidth), height: Number(cropHeight) },
      source,
      sources,
      attributes,
      keepsRatio: isOn(keepsRatio),
      hasSettings: !isOn(noSettings),
      hasChangeButton: !isOn(noChangeButton),
      hasCentreButton: isOn(noSettings) ? isOn(withCentreButton) : noSettings === false,
      onFile: (input) => onChange && onChange(input),
      onCrop: (box) => onChange && onChange(box.height, box.width),
    }).element;
  },

  readInput,

  /** The crop of the widget in or around an element, as a PNG data address; the empty text when there is none. */
  getResult(element: JQuery | HTMLElement, callback: (picture: string) => void): void {
    const root = $(element).closest('[data-crop-id]').add($(element).find('[data-crop-id]'));
    const widget: CropWidget | undefined = root.data('cropWidget');
    if (widget) widget.getResult(callback);
    else callback('');
  },
};
