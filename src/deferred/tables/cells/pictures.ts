import { type Content, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { img } from '../../../library/ui/elements/img';
import { escapeHtml } from '../../../pure/escape-html';
import { asLength } from '../../../pure/length';
import { isUnset } from '../../../pure/nothing';
import { storedAddresses } from '../../forms/fields/upload';
import { getFileInformation } from '../../ui/files/chip';
import { isParked, readParked } from '../../ui/files/parked';
import type { CellType } from './cell';
import { isNone } from './markup';

export const image: CellType = ({ value }) => pictureMarkup(value);

export const croppie: CellType = ({ value, column }) => pictureMarkup(value, column.qable_img_width || '80px');

export const gallery: CellType = (cell) => croppie({ ...cell, value: picture.get(cell.value) });

export const staticPicture: CellType = ({ column }) => pictureMarkup(column.static_picture);

export const profilePhoto: CellType = ({ value }) =>
  div('kesto-qable-profile-photo', img(isUnset(value) ? `${$basedir || '/'}media/image/noprofile3.png` : value));

export const flag: CellType = ({ value }) => {
  if (isUnset(value)) return '';
  const source = `/platform/images/custom/customize/flags/${encodeURIComponent(String(value).toLowerCase())}.png`;
  const name = escapeHtml(value);
  return `<img class="qable-flag" src="${escapeHtml(source)}" alt="${name}" title="${name}">`;
};

export const iconOf: CellType = ({ value }) =>
  isUnset(value) ? '' : icon(String(value).includes('kesto-icon') ? `${value} button-dark` : value);

export const colour: CellType = ({ value, table }) => {
  // A semicolon would start a rule of the writer's own.
  if (isUnset(value) || /[^\w\s#(),.%/-]/.test(value)) return '';
  if (table.isExporting) return String(value); // a sheet has only its words
  return `<div class="inline-block fleft qable-colour" style="width:50px;height:50px;background-color:${value}"></div>`;
};

export const files: CellType = ({ value }) => {
  if (isNone(value)) return '';
  const chips = storedAddresses(value, true).map((address) => getFileInformation(address));
  return chips.length === 1 ? chips[0] : div('qable-files', chips);
};

function pictureMarkup(address: unknown, width?: string | number): Content {
  if (isNone(address)) return '';
  const isWaiting = isParked(address);
  // Some addresses were stored as markup.
  const source = isWaiting ? '' : ` src="${escapeHtml(String(address).replace(/&amp;/g, '&'))}"`;
  const size = width ? ` style="width:${escapeHtml(asLength(width))}"` : '';
  const markup = `<img class="qable-picture"${source} alt="" loading="lazy"${size}>`;
  if (!isWaiting) return markup;
  const image = $(markup);
  readParked(address, image);
  return image;
}
