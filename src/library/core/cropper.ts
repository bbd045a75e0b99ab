import type { Unset } from '../../pure/nothing';

/** Pictures that somebody has chosen or cropped, as data addresses. */
export const cropper = {
  readInput(
    input: any,
    callback: (address: string, reader: FileReader) => void,
    index?: number | Unset,
    failed?: (() => void) | Unset,
  ): void {
    const reader = new FileReader();
    reader.onerror = failed || null;
    reader.onload = () => callback(String(reader.result), reader);
    reader.readAsDataURL($(input).prop('files')[index || 0]);
  },

  /** The picture that the crop box on the element holds. */
  getResult(element: any, callback: (address: string) => void): void {
    const picture: HTMLCanvasElement = $(element).prop('cropper').getCroppedCanvas({ width: 300, height: 300 });
    callback(picture.toDataURL('image/png'));
  },

  /** For plug-ins. */
  resizeBase64Img(address: string, width: number, height: number): ReturnType<typeof resizeBase64Img> {
    return resizeBase64Img(address, width, height);
  },
};
