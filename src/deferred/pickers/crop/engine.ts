import Cropper from 'cropperjs';

export interface Listeners {
  ready(cropper: Cropper): void;
  /** Once when it is ready, and then whenever another part of the picture is chosen. */
  changed(cropper: Cropper): void;
  failed(): void;
}

export interface Running {
  cropper: Cropper;
  stop(): void;
}

/** What the package has, but doesn't declare. */
type Inside = Cropper & { ready: boolean; sizingImage?: Element; render(): void };

const STEP = 10;
const ARROWS = new Map(Object.entries({ ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, -1], ArrowDown: [0, 1] }));
const ZOOMS = new Map(Object.entries({ '+': 0.1, '-': -0.1 }));

/** Puts a cropper on a picture that is loaded and has a parent, whose room it fills. */
export function startCropper(
  picture: HTMLImageElement | HTMLCanvasElement,
  options: Cropper.Options,
  { ready, changed, failed }: Listeners,
): Running {
  const room = picture.parentElement as HTMLElement;
  let chosen: string | undefined;
  let isSettling = true;

  const report = (): void => {
    const now = JSON.stringify(cropper.getData(true));
    if (isSettling || now === chosen) return;
    chosen = now;
    changed(cropper);
  };
  // The package follows only the window, and loses its crop when that changes while its room is on a closed tab.
  const observer = new ResizeObserver(() => {
    const { width, height } = cropper.getContainerData();
    if (!room.offsetWidth || (width === room.offsetWidth && height === room.offsetHeight)) return;
    const data = cropper.getData();
    isSettling = true;
    cropper.clear(); // or the picture couldn't get smaller than the box was
    cropper.render();
    cropper.crop().setData(data);
    chosen = JSON.stringify(cropper.getData(true));
    isSettling = false;
  });
  // Who only scrolls past a picture must not change it: the wheel zooms after a click on it. A pinch has `ctrlKey`.
  const letScroll = (event: WheelEvent): void => {
    if (document.activeElement !== picture.nextElementSibling && !event.ctrlKey) event.stopPropagation();
  };
  const onReady = (): void => {
    const container = picture.nextElementSibling as HTMLElement;
    // A finger that moves the box must not pull the sheet away that it stands in.
    container.addEventListener('touchstart', (event) => event.stopPropagation(), { passive: true });
    container.addEventListener('pointerup', () => container.focus({ preventScroll: true }));
    room.addEventListener('wheel', letScroll, { capture: true, passive: true });
    answerKeys(container, cropper, options);
    ready(cropper);
    isSettling = false;
    report();
    observer.observe(room);
  };

  const cropper = new Cropper(
    picture as HTMLImageElement,
    {
      background: false,
      guides: false,
      center: false,
      highlight: false,
      responsive: false,
      // It is loaded so that it may be read, and browsers turn a photo upright by themselves.
      checkCrossOrigin: false,
      checkOrientation: false,
      ...options,
      ready: onReady,
      crop: report,
      error: failed,
    } as Cropper.Options<HTMLImageElement>,
  ) as Inside;

  return {
    cropper,
    stop() {
      observer.disconnect();
      room.removeEventListener('wheel', letScroll, true);
      cropper.destroy();
      cropper.sizingImage?.remove(); // one that is stopped while it starts leaves this in the page
    },
  };
}

/** Arrows move what a finger would move, and with Shift they size the box. Plus and minus zoom. */
function answerKeys(container: HTMLElement, cropper: Cropper, options: Cropper.Options): void {
  $(container).attr({ tabindex: 0, role: 'application', 'aria-label': label('crop_keys') });
  container.addEventListener('keydown', (event) => {
    const [arrow, zoom] = [ARROWS.get(event.key), ZOOMS.get(event.key)];
    if (!(arrow || zoom) || event.ctrlKey || event.metaKey || event.altKey) return;
    event.preventDefault();
    container.dispatchEvent(new Event('cropstart'));
    const [x, y] = (arrow ?? []).map((sign) => sign * STEP);
    const { left, top, width, height } = cropper.getCropBoxData();
    if (zoom) cropper.zoom(zoom);
    else if (event.shiftKey && options.cropBoxResizable !== false)
      cropper.setCropBoxData(x ? { width: Math.max(width + x, STEP) } : { height: Math.max(height + y, STEP) });
    else if (options.cropBoxMovable === false) cropper.move(x, y);
    else cropper.setCropBoxData({ left: left + x, top: top + y });
  });
}
