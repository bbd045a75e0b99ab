import type { Size } from './parts';

/**
 * How wide the result of a crop is. It has as many pixels as the picture has there, but at least as many as the box
 * shows and at most twice that. A box smaller than the target counts as that large, as far as the picture is.
 */
export function resultWidth(box: Size, target: Size, picture: Size, widthInPicture: number): number {
  const [width, height] = [Math.min(target.width, picture.width), Math.min(target.height, picture.height)];
  const least = box.width * Math.max(1, width > height ? width / box.width : height / box.height);
  return Math.min(Math.max(widthInPicture, least), 2 * least);
}
