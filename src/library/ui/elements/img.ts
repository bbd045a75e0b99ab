import { asText } from '../../../pure/as-text';
import type { Unset } from '../../../pure/nothing';
import { plainText } from '../../../pure/plain-text';
import { type Attributes, newElement } from './element';

const RETRIES = 2;

/** A picture that never shows a broken sign: it is asked for again, then in full size, then a neutral one stands in. */
export function img(
  url: string,
  height?: string | number,
  width?: string | number,
  attributes?: Attributes,
  tag?: string | Unset,
) {
  const picture = marked(tag || 'img', attributes);
  if (height) picture.css('height', height);
  if (width) picture.css('width', width);
  if (!picture.is('img')) return withGround(picture, url);

  const ask = (source: string): void => {
    picture.attr({ src: source, 'data-original-src': source });
  };
  if (!picture.attr('alt')) picture.attr('alt', '');
  picture.on('load.img', () => picture.addClass('loaded').off('.img'));
  picture.on('error.img', () => {
    const last = picture.attr('data-original-src') ?? '';
    const tries = Number(picture.attr('data-try'));
    if (last.includes('.w768.')) ask(last.replace('w768.', ''));
    else if (tries < RETRIES) {
      picture.attr('data-try', tries + 1);
      ask(last);
    } else picture.off('.img').attr('src', `${$basedir}media/image/blur.png`);
  });
  ask(addressIn(url));
  return picture;
}

/** A block with the picture as its ground. */
export const imgBlock = (url: string, attributes: Attributes): JQuery => withGround(marked('div', attributes), url);

const marked = (tag: string, attributes?: Attributes): JQuery =>
  newElement(tag)
    .attr({ 'data-try': 0, ...(attributes || {}), 'data-kesto-img': 1 })
    .addClass(random.string(8))
    .removeClass('vHidden');

const withGround = (block: JQuery, url: string): JQuery =>
  block.addClass('image-bg').css('background-image', `url(${JSON.stringify(addressIn(url))})`);

/** An address may come as markup, with "&amp;". Without its semicolon, "&times" only begins a member like "&timestamp". */
const addressIn = (url: unknown): string => plainText(asText(url ?? '').replace(/&(?!#?\w+;)/g, '&amp;'));
