/*
 * Runs a cropper over a full-size copy of the picture that already carries the model's
 * adjustments. `enable` waits behind the ring and then starts it; once it is ready, the shape is
 * applied and the tools act on it directly. A crop leaves as a `cropper.crop` event on the
 * editor's element. The editor takes that canvas as its picture, resets the model and renders,
 * which destroys this cropper and starts the next. The drawer outlives these rounds, so the shape
 * and the picture for undo stay.
 */
import type Cropper from 'cropperjs';
import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { modal } from '../../../library/ui/modal';
import { cutOut } from '../crop/pictures';
import { type Drawer, pictureButton } from './drawer';
import type { PictureEditor } from './editor';

/**
 * Less than 0.01 away from 16 / 9 (1.7778), so `#showChoices` marks the 16/9 button as pressed for
 * it.
 */
const USUAL_RATIO = 1.77;
const RATIOS = { '16/9': 16 / 9, '4/3': 4 / 3, '1/1': 1 };

/** The tab that cuts, turns and mirrors. It works on the whole picture, with all that the other tabs have done to it. */
export class CropDrawer implements Drawer {
  #editor: PictureEditor;
  /** What the caller has asked for, and can't be changed. */
  #givenRatio?: number;
  #ratio: number;
  #isRound: boolean;
  /** Leaving the tab would lose more than the place of the box. */
  #hasChanged = false;
  #canvas?: HTMLCanvasElement;
  /** The picture before the last crop. */
  #previous?: HTMLCanvasElement;
  #cropper?: Cropper;
  #stop?: () => void;
  #options = $();

  constructor(editor: PictureEditor) {
    const { cropWidth, cropHeight, cropType } = editor.options;
    // Both may be numbers, text or unset. "800" and 400 give a fixed ratio of 2; an unset length
    // becomes NaN, which counts like 0 as not given, and then the ratio stays free.
    const [width, height] = [cropWidth, cropHeight].map((length) => Number.parseInt(String(length), 10));
    this.#editor = editor;
    this.#givenRatio = width && height ? width / height : undefined;
    this.#ratio = this.#givenRatio ?? USUAL_RATIO;
    this.#isRound = cropType === 'circle';
  }

  getId(): string {
    return 'resize';
  }

  enable(room: JQuery): void {
    // The work begins a frame and a timeout later, and the tab may be left by then. `destroy`
    // calls `#stop`, which turns this off, so no cropper starts in a room that is gone.
    let isWanted = true;
    this.#stop = () => {
      isWanted = false;
    };
    this.#editor.behindRing(() => isWanted && this.#start(room), room);
  }

  getOptions(): JQuery {
    const { cropType } = this.#editor.options;
    const shape = (isRound: boolean, iconClasses: string, key: string): JQuery =>
      tool(icon(iconClasses), key, () => this.makeRoundCrop(isRound)).attr('data-round', String(isRound));
    const sizes = Object.entries(RATIOS).map(([words, ratio]) =>
      tool(words, '', () => this.setAspectRatio(ratio)).attr('data-ratio', ratio),
    );
    const action = (content: string, key: string, act: (cropper: Cropper) => void): JQuery =>
      tool(content, key, () => {
        // The tools are drawn before the cropper is ready. Until then a click does nothing, and
        // doesn't count as a change either.
        if (!this.#cropper) return;
        this.#hasChanged = true;
        act(this.#cropper);
      });

    this.#options = div('image-editor-tools', [
      group(
        'crop_shape_label',
        [
          shape(false, 'ion-android-checkbox-outline-blank', 'crop_square'),
          shape(true, 'ion-ios-circle-outline', 'crop_round'),
        ],
        !!cropType,
      ),
      group('crop_size_label', sizes, !!this.#givenRatio || cropType === 'circle'),
      group('rotate_label', [
        action(icon('fa fa-rotate-right'), 'rotate_right', (cropper) => cropper.rotate(45)),
        action(icon('kesto-icon-rotate-left'), 'rotate_left', (cropper) => cropper.rotate(-45)),
      ]),
      group('scale_label', [
        action(icon('ion-plus'), 'zoom_in', (cropper) => cropper.zoom(0.1)),
        action(icon('ion-minus'), 'zoom_out', (cropper) => cropper.zoom(-0.1)),
        action('100%', '', (cropper) => cropper.zoomTo(1).moveTo(0)),
      ]),
      group('flip_label', [
        action(icon('kesto-icon-flip-horizontal'), 'flip_horizontal', (cropper) =>
          cropper.scaleX(-cropper.getData().scaleX),
        ),
        action(icon('kesto-icon-flip-vertical'), 'flip_vertical', (cropper) =>
          cropper.scaleY(-cropper.getData().scaleY),
        ),
      ]),
      group('fit_label', [action(icon('ion-arrow-expand'), 'fit_label', fit)]),
    ]);
    // Looks for the buttons in `#options`, so it has to follow the assignment.
    this.#showChoices();
    return this.#options;
  }

  reset(): void {
    // The cropper is back at its start, so the tab can be left without a question.
    this.#hasChanged = false;
    this.#cropper?.reset();
  }

  getResultImage(): HTMLCanvasElement | undefined {
    const canvas = this.#canvas;
    // Before the cropper is ready, and after `destroy`, the whole adjusted picture is the result.
    if (!canvas || !this.#cropper) return this.#editor.adjusted();
    // `#canvas` came from `adjusted`, so the cut needs no second pass of the model.
    return cutOut(this.#cropper, canvas.width, canvas.height, this.#isRound);
  }

  updateViewport(column: JQuery): void {
    column.append(pictureButton('button-blue is-crop', 'ion-crop', 'crop', () => this.applyCropper()));
    if (this.#previous)
      column.append(pictureButton('button-white is-undo', 'ion-crop', 'undo_crop_label', () => this.undoCrop()));
  }

  /**
   * Runs at each new drawing too, not just when the tab is left. `#previous` therefore stays, or
   * the undo button would vanish with the drawing that follows a crop.
   */
  destroy(): void {
    this.#stop?.();
    this.#stop = undefined;
    this.#cropper = undefined;
    this.#hasChanged = false;
  }

  /**
   * Starts from the given or usual ratio, not from the one last chosen. It also runs when a
   * cropper gets ready, so the editor hears of a change at that moment: from then on the box
   * decides the result.
   */
  makeRoundCrop(isRound: boolean): void {
    this.#isRound = isRound;
    this.#editor.element.find('.cropper-container').toggleClass('rounded', isRound);
    this.setAspectRatio(this.#givenRatio ?? USUAL_RATIO);
  }

  setAspectRatio(ratio: number): void {
    // A round crop needs a square box: 1.77 becomes 1 here, and the 1/1 button shows as pressed.
    this.#ratio = this.#isRound ? 1 : ratio;
    this.#cropper?.setAspectRatio(this.#ratio);
    this.#showChoices();
    this.#editor.changed(); // a square and its disc have the same box
  }

  /** Crops, after a question. `then` follows whatever the answer is. */
  applyCropper(then?: () => void): void {
    const confirm = btn('button-blue', label('confirm'), () => {
      modal.close(dialog, true);
      // The editor handles the event of `crop` before this returns, so `then` finds the new
      // picture in place. If `then` came first, it could leave the tab, and there would be no
      // cropper left to cut with.
      this.crop();
      then?.();
    });
    const options = { no_fullscreen: true };
    const dialog = modal.new(label('are_you_sure'), label('crop_confirm_message'), true, [confirm], then, options);
  }

  /** Before the tab is left. */
  saveState(leave: () => void): void {
    if (this.#hasChanged) this.applyCropper(leave);
    else leave();
  }

  crop(): void {
    if (!this.#cropper) return;
    // Set before the event, because the editor renders while handling it and `updateViewport`
    // draws the undo button only if this is there. One step is kept. It has the adjustments drawn
    // in, which fits the model that the editor resets.
    this.#previous = this.#canvas;
    this.#editor.element.trigger('cropper.crop', [this.getResultImage()]);
  }

  undoCrop(): void {
    const previous = this.#previous;
    // Cleared before the event, so that the drawing it causes has no undo button.
    this.#previous = undefined;
    if (previous) this.#editor.element.trigger('cropper.crop', [previous]);
  }

  #start(room: JQuery): void {
    this.#canvas = this.#editor.adjusted();
    if (!this.#canvas) return;
    room.append($(this.#canvas).addClass('main-image'));
    const ready = (cropper: Cropper): void => {
      // Stored first, since the next call sets the ratio on it.
      this.#cropper = cropper;
      this.makeRoundCrop(this.#isRound);
    };
    const listeners = { ready, changed: () => this.#editor.changed(), failed: () => this.destroy() };
    // Replaces the flag from `enable`: from here on, `destroy` stops the cropper itself.
    this.#stop = this.#editor.tools?.startCropper(this.#canvas, { autoCropArea: 1 }, listeners).stop;
  }

  #showChoices(): void {
    for (const button of this.#options.find('[data-round], [data-ratio]')) {
      const { round, ratio } = button.dataset;
      // The text "false" is truthy, so `round` only tells the shape buttons from the ratio
      // buttons. Ratios get a tolerance because 1.77 and 16 / 9 differ by about 0.008.
      const isChosen = round ? round === String(this.#isRound) : Math.abs(Number(ratio) - this.#ratio) < 0.01;
      button.setAttribute('aria-pressed', String(isChosen));
    }
  }
}

/** `key` names a button that has no words. */
function tool(content: string, key: string, onClick: () => void): JQuery {
  return btn('button-white button-small', content, onClick, key && { 'aria-label': label(key), title: label(key) });
}

function group(key: string, buttons: JQuery[], isFixed = false): JQuery {
  if (isFixed) for (const button of buttons) button.addClass('disabled').attr('aria-disabled', 'true');
  return div('', [div('image-editor-heading', label(key)), buttons], { role: 'group', 'aria-label': label(key) });
}

function fit(cropper: Cropper): void {
  // Moved to the corner first, so that a box at 0, 0 begins where the picture does. The size is
  // the one on the screen, not that of the canvas in pixels.
  const { width, height } = cropper.moveTo(0).getImageData();
  cropper.setCropBoxData({ top: 0, left: 0, width, height });
}
