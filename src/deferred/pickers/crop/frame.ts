import type Cropper from 'cropperjs';
import { btn } from '../../../library/ui/elements/button';
import { type Attributes, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { isOn } from '../../../pure/flag';
import { asLength } from '../../../pure/length';
import type { Unset } from '../../../pure/nothing';
import { whenRemoved } from '../../ui/when-removed';
import {
  chooser,
  cropArea,
  type Length,
  markSource,
  readInput,
  sourceList,
  targetOf,
  tellFault,
  UPLOAD_MARKS,
} from './parts';
import { cutOut, exported, loadPicture, redrawn } from './pictures';

const RUNNING = 'data-cropper-running';

/** For plug-ins: a frame that stands still, and a picture that is moved and zoomed behind it. */
export const frameCropper = {
  ele(
    shape: string | Unset,
    width: Length | Unset,
    height: Length | Unset,
    cropWidth: Length,
    cropHeight: Length,
    source?: string | Unset,
    sources?: string[] | Unset,
    attributes?: Attributes,
    onFile?: ((input: HTMLInputElement) => void) | Unset,
  ): JQuery {
    const area = cropArea(height, { width: Number(cropWidth), height: Number(cropHeight) }, attributes);
    const show = (address: string, file?: File): void => {
      markSource(list, address);
      start(area, address, shape === 'circle', isOn(attributes ? attributes.enableResize : false), file);
    };
    const list = sourceList(sources, show);
    const { tile, input } = chooser(() => {
      if (onFile) onFile(input);
      readInput(input, (address) => show(address, input.files?.[0]));
    });
    const remove = btn('button-red kesto-crop-remove', icon(icons.close), () => {
      input.value = '';
      show('');
    }).attr('aria-label', label('remove'));

    area.on('click', () => void (area.is(`[${RUNNING}]`) || input.click()));
    whenRemoved(area, () => area.data('stop')?.());
    if (source) show(source);
    return div('kesto-crop with-frame', [tile, remove, area, list]).css('width', asLength(width || ''));
  },

  readInput,

  /** What the frame holds, in the frame's size, as a PNG data address; the empty text when there is nothing to be had. */
  getResult(element: JQuery | HTMLElement, callback: (picture: string) => void): void {
    const area = areaOf(element);
    const cropper: Cropper | undefined = area.data('cropper');
    const { width, height } = targetOf(area);
    const isRound = area.children('.rounded').length > 0;
    callback(exported(() => cropper && redrawn(cutOut(cropper, width, height, isRound), width, height)));
  },

  destroy(element: JQuery | HTMLElement): void {
    const area = areaOf(element);
    area.data('stop')?.();
    area.removeData(['stop', 'cropper']).empty();
    area.add(element).css('background-image', '').removeAttr(`${RUNNING} ${UPLOAD_MARKS}`);
  },
};

function areaOf(element: JQuery | HTMLElement): JQuery {
  return $(element).closest('.kesto-crop-area').add($(element).find('.kesto-crop-area')).first();
}

function start(area: JQuery, source: string, isRound: boolean, isResizable: boolean, file?: File): void {
  frameCropper.destroy(area);
  if (!source) return;
  const target = targetOf(area);
  const options: Cropper.Options = {
    viewMode: 1,
    dragMode: 'move',
    toggleDragModeOnDblclick: false,
    cropBoxMovable: false,
    cropBoxResizable: isResizable,
    aspectRatio: isResizable && !isRound ? Number.NaN : target.width / target.height,
  };
  const ready = (cropper: Cropper): void => {
    area.data('cropper', cropper).children('.cropper-container').toggleClass('rounded', isRound);
    placeFrame(cropper, target.width, target.height);
  };
  const changed = (cropper: Cropper): void => {
    const { width, height } = cropper.getCropBoxData();
    area.children().addBack().removeAttr(UPLOAD_MARKS);
    if (isResizable) area.attr({ cropWidth: Math.round(width), cropHeight: Math.round(height) });
  };
  const failed = (isUnreadable = true): void => {
    frameCropper.destroy(area);
    if (file) tellFault(file, isUnreadable);
  };
  const giveUp = loadPicture(
    source,
    (picture, { startCropper }) => {
      area.append(picture).data('stop', startCropper(picture, options, { ready, changed, failed }).stop);
    },
    failed,
  );
  area.attr(RUNNING, 1).data('stop', giveUp);
}

/** The picture fills the room, so that the frame finds its full size wherever the room has it. */
function placeFrame(cropper: Cropper, width: number, height: number): void {
  const room = cropper.getContainerData();
  const centred = (size: { width: number; height: number }, scale: number) => ({
    left: (room.width - size.width * scale) / 2,
    top: (room.height - size.height * scale) / 2,
    width: size.width * scale,
    height: size.height * scale,
  });
  const picture = cropper.getCanvasData();
  cropper.setCanvasData(centred(picture, Math.max(room.width / picture.width, room.height / picture.height)));
  cropper.setCropBoxData(centred({ width, height }, Math.min(1, room.width / width, room.height / height)));
}
