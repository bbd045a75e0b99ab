import type Cropper from 'cropperjs';
import { onDemand } from '../../on-demand';
import { isParked, readParked } from '../../ui/files/parked';

/** How pictures get into the tools, and out again. */

export type Tools = OnDemandScripts['picture-tools'];

/** Phones make no larger canvas. */
const LONGEST_SIDE = 4096;
const LARGEST_AREA = LONGEST_SIDE ** 2;

const NO_TOOLS = 'The script for pictures is missing.';

/**
 * Brings a picture whose pixels the page may read, and the script that works on it. Returns the way to give up.
 * `failed` hears whether it was for the picture.
 */
export function loadPicture(
  source: string,
  loaded: (picture: HTMLImageElement, tools: Tools) => void,
  failed: (isUnreadable: boolean) => void,
): () => void {
  let isWanted = true;
  const tools = new Promise<Tools>((ready, missing) => onDemand('picture-tools', ready, () => missing(NO_TOOLS)));
  // A copy in the browser's cache lacks the host's permission when the picture was only shown before.
  const picture = fetchable(source).then((address) =>
    readable(address).catch((error) =>
      /^(data|blob):/.test(address) ? Promise.reject(error) : readable(withFreshMark(address)),
    ),
  );
  Promise.all([picture, tools]).then(
    (both) => isWanted && loaded(...both),
    (reason) => isWanted && failed(reason !== NO_TOOLS),
  );
  return () => {
    isWanted = false;
  };
}

function fetchable(source: string): Promise<string> {
  if (!isParked(source)) return Promise.resolve(source);
  return new Promise((found) => readParked(source, null, (record) => found(record?.upload.dataString ?? source)));
}

function readable(source: string): Promise<HTMLImageElement> {
  return new Promise((loaded, failed) => {
    const picture = new Image();
    picture.onload = () => (picture.naturalWidth ? loaded(picture) : failed());
    picture.onerror = failed;
    Object.assign(picture, { alt: '', crossOrigin: 'anonymous', src: source });
  });
}

const withFreshMark = (address: string): string => `${address}${address.includes('?') ? '&' : '?'}_=${Date.now()}`;

function newCanvas(width: number, height: number): HTMLCanvasElement {
  const whole = (length: number): number => Math.max(1, Math.round(length));
  return Object.assign(document.createElement('canvas'), { width: whole(width), height: whole(height) });
}

/** A copy of a picture, stretched to a size. */
export function redrawn(picture: CanvasImageSource, width: number, height: number): HTMLCanvasElement {
  const canvas = newCanvas(width, height);
  const context = canvas.getContext('2d') as CanvasRenderingContext2D;
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** A copy in the picture's own size, or in the largest that the device can hold. */
export function wholeCopy(picture: HTMLImageElement): HTMLCanvasElement {
  const { naturalWidth: width, naturalHeight: height } = picture;
  const scale = Math.sqrt(LARGEST_AREA / (width * height));
  if (scale >= 1 || canHold(width, height)) return redrawn(picture, width, height);
  return redrawn(picture, Math.floor(width * scale), Math.floor(height * scale));
}

/** A canvas that is too large stays blank, and nothing says so. */
function canHold(width: number, height: number): boolean {
  const context = newCanvas(width, height).getContext('2d');
  context?.fillRect(0, 0, 1, 1);
  return !!context?.getImageData(0, 0, 1, 1).data[3];
}

/** What lies in the crop box, as large as fits the given size. A round one is transparent outside its disc. */
export function cutOut(cropper: Cropper, width: number, height: number, isRound = false): HTMLCanvasElement {
  const cut = cropper.getCroppedCanvas({
    width,
    height,
    maxWidth: LONGEST_SIDE,
    maxHeight: LONGEST_SIDE,
    imageSmoothingQuality: 'high',
  });
  if (!isRound) return cut;
  const context = cut.getContext('2d') as CanvasRenderingContext2D;
  context.globalCompositeOperation = 'destination-in';
  context.fillStyle = '#000';
  context.arc(cut.width / 2, cut.height / 2, Math.min(cut.width, cut.height) / 2, 0, 2 * Math.PI);
  context.fill();
  return cut;
}

/** A PNG data address, or the empty text for a picture that can't be exported. */
export function exported(draw: () => HTMLCanvasElement | undefined): string {
  try {
    const address = draw()?.toDataURL('image/png') ?? '';
    return address.startsWith('data:image/') ? address : ''; // a canvas that is too large gives "data:,"
  } catch (error) {
    console.warn('The picture cannot be exported.', error);
    return '';
  }
}
