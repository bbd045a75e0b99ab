import type { Unset } from '../pure/nothing';

// Pictures redrawn on a canvas. Every export is a page name.

/**
 * Stretches a picture to exactly that size, on request with round corners. The promise brings a new image and its data
 * address; it fails when the picture can't be loaded, or may not be read.
 */
export function resizeBase64Img(
  address: string,
  width: number,
  height: number,
  radius?: number,
): JQuery.Promise<any, any, any> {
  const result = $.Deferred();
  const picture = new Image();
  picture.onload = () => {
    const resized = new Image();
    try {
      resized.src = redraw(picture, width, height, radius);
    } catch (error) {
      result.reject(error);
      return;
    }
    result.resolve(resized, resized.src);
  };
  picture.onerror = () => result.reject();
  picture.src = address;
  return result.promise();
}

/** Hands over a picture's content as Base64 text. Its host must allow other pages to read it. For plug-ins. */
export function getUriFromImage(address: string, done: (content: string) => void, failed?: (() => void) | Unset): void {
  const picture = new Image();
  picture.crossOrigin = 'anonymous';
  picture.onload = () => done(redraw(picture, picture.naturalWidth, picture.naturalHeight).split(',')[1]);
  picture.onerror = () => failed && failed();
  picture.src = address;
}

function redraw(picture: HTMLImageElement, width: number, height: number, radius?: number): string {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width, height });
  const context = canvas.getContext('2d') as CanvasRenderingContext2D;
  context.imageSmoothingQuality = 'high';
  if (radius) context.roundedImage(width, height, radius);
  context.drawImage(picture, 0, 0, width, height);
  return canvas.toDataURL('image/png');
}
