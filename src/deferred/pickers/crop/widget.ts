import type Cropper from 'cropperjs';
import { btn } from '../../../library/ui/elements/button';
import { type Attributes, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { asLength } from '../../../pure/length';
import type { Unset } from '../../../pure/nothing';
import { runAll } from '../../../pure/run-all';
import { openMenu } from '../../ui/context-menu';
import { whenRemoved } from '../../ui/when-removed';
import {
  chooser,
  cropArea,
  type Length,
  markSource,
  readInput,
  type Size,
  sourceList,
  targetOf,
  tellFault,
  UPLOAD_MARKS,
} from './parts';
import { cutOut, exported, loadPicture, type Tools } from './pictures';
import { resultWidth } from './result-size';
import { type Settings, settingsMenu } from './settings';

export interface CropOptions {
  width: Length | Unset;
  height: Length | Unset;
  /** The size of the result, and the first shape of the box. */
  target: Size;
  source?: string | Unset;
  /** Pictures that are offered below. */
  sources?: string[] | Unset;
  /** Of the crop area. */
  attributes?: Attributes;
  /** Else the first source gives the box its own shape. */
  keepsRatio: boolean;
  hasSettings: boolean;
  hasChangeButton: boolean;
  hasCentreButton: boolean;
  onFile(input: HTMLInputElement): void;
  /** Gets the box as it is shown. */
  onCrop(box: Size): void;
}

/** A picture from the device or from a list, with a box over it that chooses a part. */
export class CropWidget {
  element: JQuery;
  /** After a failure it looks as when it is empty. */
  state: 'empty' | 'loading' | 'cropping' | 'failed' = 'empty';
  /** Somebody has chosen the picture: it is not the one that the widget was given. */
  isChosen = false;
  /** The picture as the device has it, if it came from there. */
  file?: File;
  /** Why the picture that somebody has chosen isn't here, as markup. */
  fault = '';

  #options: CropOptions;
  #settings: Settings;
  #source = '';
  #area: JQuery;
  #list: JQuery;
  #input: HTMLInputElement;
  #cropper?: Cropper;
  /** Ends whatever is going on: the wait to be shown, the load, or the cropper. */
  #stop = (): void => {};
  #waiting: (() => void)[] = [];

  constructor(options: CropOptions) {
    const { width, height, target, source, sources, attributes } = options;
    const { tile, input } = chooser(() => this.#takeFile());
    this.#options = options;
    this.#settings = { viewMode: 1, ratio: (target.height && target.width / target.height) || undefined };
    this.#input = input;
    this.#area = cropArea(height, target, attributes).on('click', () => void (this.#cropper || input.click()));
    this.#list = sourceList(sources, (chosen) => {
      Object.assign(this, { isChosen: true, file: undefined });
      this.#load(chosen);
    });
    this.element = div('kesto-crop', [tile, this.#area, this.#bar(), this.#list], { 'data-crop-id': random.string(8) });
    this.element.css('width', asLength(width || '')).data('cropWidget', this);
    whenRemoved(this.element, () => this.#stop());
    if (source) this.#loadWhenShown(source);
  }

  /** The element of the running cropper. Whoever uploads the result notes that on it, until the next change. */
  get container(): JQuery {
    return this.#area.children('.cropper-container');
  }

  /** The crop as a PNG data address; the empty text when there is none, or it can't be exported. */
  result(): string {
    const cropper = this.#cropper;
    if (!cropper) return '';
    const box = cropper.getCropBoxData();
    const { naturalWidth, naturalHeight } = cropper.getImageData();
    const picture = { width: naturalWidth, height: naturalHeight };
    const width = resultWidth(box, targetOf(this.#area), picture, cropper.getData().width);
    // A canvas drops the fraction of its size, which would leave it a pixel short of the target.
    return exported(() => cutOut(cropper, width + 0.5, (width * box.height) / box.width + 0.5));
  }

  /** The same, after waiting for a picture that somebody has just chosen. */
  getResult(callback: (picture: string) => void): void {
    if (this.state === 'loading' && this.isChosen) this.#waiting.push(() => callback(this.result()));
    else callback(this.result());
  }

  #bar(): JQuery {
    const { hasChangeButton, hasSettings, target } = this.#options;
    const words = `${icon(icons.data)} ${label('change_picture')}`;
    const change = btn('button-white button-small kesto-crop-change', words, () => {
      this.#enter('empty');
      this.#input.focus({ preventScroll: true });
    });
    const gear = btn('button-white button-small', icon(icons.settings), (event) => {
      const menu = settingsMenu(this.#settings, target, (changed) => {
        Object.assign(this.#settings, changed);
        this.#load(this.#source);
      });
      openMenu(gear, menu, event, { withOverlay: true, width: 260 });
    }).attr('aria-label', label('customize'));
    return div('cropper-change-pic', [hasChangeButton && change, hasSettings && gear]);
  }

  #takeFile(): void {
    this.#options.onFile(this.#input);
    this.#enter('loading');
    const file = this.#input.files?.[0];
    Object.assign(this, { isChosen: true, file });
    readInput(this.#input, (address) => {
      if (this.file !== file) return;
      if (address) this.#load(address);
      else this.#fail(true);
    });
  }

  #fail(isUnreadable: boolean): void {
    const { file } = this;
    this.#enter('failed');
    if (this.isChosen) this.fault = tellFault(file, isUnreadable);
  }

  /** A form may have many tabs with pictures, and most are never opened. */
  #loadWhenShown(source: string): void {
    this.#enter('loading');
    const observer = new ResizeObserver(() => {
      if (this.element[0].offsetWidth) this.#load(source, true);
    });
    observer.observe(this.element[0]);
    this.#stop = () => observer.disconnect();
  }

  #load(source: string, isFirst = false): void {
    this.#enter('loading');
    this.#source = source;
    markSource(this.#list, source);
    const start = (picture: HTMLImageElement, tools: Tools): void => this.#start(picture, tools, isFirst);
    this.#stop = loadPicture(source, start, (isUnreadable) => this.#fail(isUnreadable));
  }

  #start(picture: HTMLImageElement, { startCropper }: Tools, isFirst: boolean): void {
    const { keepsRatio, hasCentreButton, onCrop } = this.#options;
    if (isFirst && !keepsRatio) this.#settings.ratio = picture.naturalWidth / picture.naturalHeight;
    const { viewMode, ratio = Number.NaN } = this.#settings;
    const ready = (cropper: Cropper): void => {
      this.#cropper = cropper;
      if (hasCentreButton) this.#area.append(centreButton(cropper));
      if (hasCentreButton && isFirst) fitBox(cropper);
      this.#enter('cropping');
    };
    const changed = (cropper: Cropper): void => {
      this.container.removeAttr(UPLOAD_MARKS);
      onCrop(cropper.getCropBoxData());
    };
    this.#area.append(picture);
    const listeners = { ready, changed, failed: () => this.#fail(true) };
    this.#stop = startCropper(picture, { viewMode, aspectRatio: ratio }, listeners).stop;
  }

  #enter(state: CropWidget['state']): void {
    const hasPicture = state === 'loading' || state === 'cropping';
    this.state = state;
    this.fault = '';
    if (state !== 'cropping') {
      this.#stop();
      this.#stop = () => {};
      this.#cropper = undefined;
      this.#area.empty();
    }
    if (!hasPicture) {
      this.file = undefined;
      this.#input.value = ''; // or the same file couldn't be chosen again
      markSource(this.#list, '');
    }
    this.element.toggleClass('has-picture', hasPicture).toggleClass('loading', state === 'loading');
    this.#area
      .toggleClass('cropper-enabled', state === 'cropping')
      .toggleClass('kesto-is-waiting', state === 'loading');
    // Behind the report of the first crop, which would else count as a change of what they get.
    if (state !== 'loading') queueMicrotask(() => runAll(this.#waiting.splice(0)));
  }
}

function centreButton(cropper: Cropper): JQuery {
  const hint = label('cropper_centerer_helper');
  const attributes = { tt: hint, 'tt-pos': 'left', 'aria-label': hint };
  return btn('button-white button-small kesto-crop-centre', icon('ion-arrow-move'), () => fitBox(cropper), attributes);
}

/** Shows the whole picture, with the largest box of its shape in the middle. */
function fitBox(cropper: Cropper): void {
  const { left, top, width, height } = cropper.reset().getCanvasData();
  const first = cropper.getCropBoxData();
  const scale = Math.min(width / first.width, height / first.height);
  const box = { width: first.width * scale, height: first.height * scale };
  cropper.setCropBoxData({ ...box, left: left + (width - box.width) / 2, top: top + (height - box.height) / 2 });
}
