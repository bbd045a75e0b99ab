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
  const onReady = (): void => {
    // A finger that moves the box must not pull the sheet away that it stands in.
    picture.nextElementSibling?.addEventListener('touchstart', (event) => event.stopPropagation(), { passive: true });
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
      cropper.destroy();
      cropper.sizingImage?.remove(); // one that is stopped while it starts leaves this in the page
    },
  };
}
