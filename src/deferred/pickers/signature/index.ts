import type SignaturePad from 'signature_pad';
import { getText } from '../../../library/core/get-text';
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { modal } from '../../../library/ui/modal';
import { isClosed } from '../../../library/ui/modal/stack';
import type { Unset } from '../../../pure/nothing';
import { onDemand } from '../../on-demand';
import { popover } from '../../ui/popover';
import { whenRemoved } from '../../ui/when-removed';

type Confirmed = ((picture: string, isDrawn: boolean) => void) | Unset;

export interface Signing {
  onConfirm?: Confirmed;
  tooltip?: unknown;
  container?: JQuery | HTMLElement | Unset;
  onPad?: ((pad: SignaturePad) => void) | Unset;
}

/** There is one pad at a time: of the calls that wait for its script, the last one gets it. */
let calls = 0;

/** Lets somebody sign: in a dialog that hands over the picture, or in a container whose owner reads the pad. */
export function askToSign({ onConfirm, tooltip, container, onPad }: Signing): void {
  const call = ++calls;
  onDemand('signature-pad', ({ SignaturePad: Pad }) => {
    if (call !== calls) return;
    const canvas = newElement('canvas').attr({ id: 'sign-canvas', role: 'img', 'aria-label': label('signature') });
    const frame = div('kesto-sign swiper-no-swiping', [icon(globalThis.icon.edit), canvas]);
    const pad = new Pad(canvas[0] as HTMLCanvasElement);
    if (tooltip) popover.tip(frame.addClass('with-tip'), 'bottom', getText(tooltip));
    if (container) frame.appendTo(container);
    else openDialog(frame, pad, onConfirm);
    followSize(frame, canvas[0] as HTMLCanvasElement, pad);
    // Or a stroke downwards would pull the sheet away.
    frame[0].addEventListener('touchstart', (event) => event.stopPropagation(), { passive: true });
    if (onPad) onPad(pad);
  });
}

function openDialog(frame: JQuery, pad: SignaturePad, onConfirm: Confirmed): void {
  const confirm = btn('button-green', `${label('confirm')} ${icon(globalThis.icon.check)}`, () => {
    if (isClosed(dialog)) return;
    const [picture, isDrawn] = [pad.toDataURL(), !pad.isEmpty()];
    modal.close(dialog, true);
    if (onConfirm) onConfirm(picture, isDrawn);
  });
  const dialog = modal
    .new(label('please_sign'), frame, true, [confirm], null, { no_fullscreen: true })
    .addClass('kesto-sign-dialog');
}

/** A phone may be turned at any time, and a page that is scaled tells no observer. */
function followSize(frame: JQuery, canvas: HTMLCanvasElement, pad: SignaturePad): void {
  const refit = (): void => resize(canvas, pad);
  const observer = new ResizeObserver(refit);
  observer.observe(canvas);
  frame[0].addEventListener('pointerdown', refit, true);
  whenRemoved(frame, () => {
    observer.disconnect();
    pad.off();
  });
  refit();
}

/** How small a signature was made, by its first stroke. It grows again when there is room. */
const shrunk = new WeakMap<object, number>();

/** Gives the canvas a pixel for each of the screen. That wipes it, so the strokes are drawn again: smaller if need be. */
function resize(canvas: HTMLCanvasElement, pad: SignaturePad): void {
  const ratio = Math.max(window.devicePixelRatio || 1, 1);
  const shown = canvas.getBoundingClientRect();
  const [width, height] = [Math.round(shown.width * ratio), Math.round(shown.height * ratio)];
  if (!width || !height || (width === canvas.width && height === canvas.height)) return;

  const strokes = pad.toData();
  const points = strokes.flatMap((stroke) => stroke.points);
  // What ran over the old edge was never seen.
  const drawn = (axis: 'x' | 'y', edge: number): number =>
    Math.min(Math.max(0, ...points.map((point) => point[axis])) + 4, edge / ratio);
  const full = 1 / (shrunk.get(strokes[0]) ?? 1);
  const scale = Math.min(full, shown.width / drawn('x', canvas.width), shown.height / drawn('y', canvas.height));
  if (strokes.length) shrunk.set(strokes[0], scale / full);
  for (const point of points) Object.assign(point, { x: point.x * scale, y: point.y * scale });
  Object.assign(canvas, { width, height });
  canvas.getContext('2d')?.scale(ratio, ratio);
  pad.fromData(strokes);
}
