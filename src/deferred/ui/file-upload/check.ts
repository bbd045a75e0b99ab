import { escapeHtml } from '../../../pure/escape-html';

const SIDES = [
  { rule: 'max-width', isBroken: (limit: number, { naturalWidth }: HTMLImageElement) => naturalWidth > limit },
  { rule: 'max-height', isBroken: (limit: number, { naturalHeight }: HTMLImageElement) => naturalHeight > limit },
  { rule: 'min-width', isBroken: (limit: number, { naturalWidth }: HTMLImageElement) => naturalWidth < limit },
  { rule: 'min-height', isBroken: (limit: number, { naturalHeight }: HTMLImageElement) => naturalHeight < limit },
];

const nameOf = (file: File): string => `<b>${escapeHtml(file.name)}</b>`;

/** Says, as markup, that a file is gone or closed to the browser. */
export const unreadable = (file: File): string => `${label('import_failed')} ${nameOf(file)}`;

/** Says, as markup, that a file is not what is wanted here, or can't be shown. */
export const wrongType = (file: File): string => `${label('file_type_na')} ${nameOf(file)}`;

/** Says, as markup, which rules of its input a chosen file breaks. */
export async function findFaults(file: File, input: JQuery): Promise<string[]> {
  const limitOf = (rule: string): string => input.attr(`data-vrel-${rule}`) ?? '';
  const name = nameOf(file);
  const faults: string[] = [];

  const megabytes = Number(limitOf('max'));
  if (megabytes > 0 && file.size > megabytes * 1_000_000)
    faults.push(`${label('file_too_big')} ( > ${megabytes}MB) ${name}`);
  const types = limitOf('accept');
  if (types && !types.split(',').includes(file.type)) faults.push(wrongType(file));

  const sides = SIDES.filter(({ rule }) => limitOf(rule));
  // A photo always is, and may be larger than what a phone can draw: it would seem to be all transparent.
  const mustBeSolid = limitOf('no-transparency') !== '' && file.type !== 'image/jpeg';
  if (!sides.length && !mustBeSolid) return faults;
  const picture = await readPicture(file);
  if (!picture) return faults.length ? faults : [wrongType(file)];
  for (const { rule, isBroken } of sides) {
    const limit = Number(limitOf(rule));
    const size = rule.startsWith('min') ? `${limit}px ` : '';
    if (isBroken(limit, picture)) faults.push(`${label(rule)} ${size}${name}`);
  }
  if (mustBeSolid && isTransparent(picture)) faults.push(`${label('no_transparency')} ${name}`);
  return faults;
}

/** Nothing when the file is no picture that the browser can show. */
function readPicture(file: File): Promise<HTMLImageElement | undefined> {
  const picture = new Image();
  const loaded = new Promise<HTMLImageElement | undefined>((done) => {
    picture.onload = () => done(picture);
    picture.onerror = () => done(undefined);
  });
  picture.src = URL.createObjectURL(file);
  return loaded.finally(() => URL.revokeObjectURL(picture.src));
}

function isTransparent(picture: HTMLImageElement): boolean {
  const { naturalWidth: width, naturalHeight: height } = picture;
  const pencil = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d');
  pencil?.drawImage(picture, 0, 0);
  const pixels = pencil?.getImageData(0, 0, width, height).data ?? [];
  for (let alpha = 3; alpha < pixels.length; alpha += 4) if (pixels[alpha] < 255) return true;
  return false;
}
