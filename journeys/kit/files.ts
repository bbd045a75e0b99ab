/**
 * Builds sample file tiles: two upload fields, then tiles from stored addresses, a picture path
 * and bare names, each with different flags.
 */
const PICTURE = '/app/media/image/harbour.png';

/** Tiles of stored files, and of chosen ones that a form will upload. */
export function files(): JQuery[] {
  const { getFileInformation } = vrel.firebase.helpers;
  // Encoding keeps the whole name in the path: an `&` or a space in it can't disturb the
  // `?alt=media` that follows.
  const stored = (name: string) => `https://files.example/o/uploads%2Fa1-Z-${encodeURIComponent(name)}?alt=media`;
  return [
    vrel.ele.fileUpload('menu', { multiple: 1, 'data-vrel-max': 5, 'data-vrel-accept': 'image/png,image/jpeg' }),
    vrel.ele.fileUpload('logo', { 'data-vrel-min-width': 64, 'data-vrel-no-transparency': 1 }),
    getFileInformation(stored('Menükarte_2026.pdf')),
    getFileInformation(stored('Prices.xlsx'), true),
    getFileInformation(PICTURE, true),
    getFileInformation(stored('<b>Wine</b> & {{7*7}}.docx'), false, false, true),
    getFileInformation('terrace.jpg', false, true, true, PICTURE),
    getFileInformation('notes', true, true, true),
  ];
}
