import { isOn } from '../../../../pure/flag';
import { isUnset, type Unset } from '../../../../pure/nothing';
import { getText } from '../../../core/get-text';
import { asButton } from '../as-button';
import { type Attributes, type Content, div, hintAttributes, newElement, setAttributes } from '../element';
import { icon } from '../icon';
import { img } from '../img';

/** Markup text, or texts by language code. */
export type Text = Content | Record<string, string>;
type Click = ((tile: JQuery) => void) | Unset;

/** An icon, and beside it a bold title and a text: lists to choose from are made of it. */
export function box(
  iconOrImage: string,
  title?: Text,
  text?: Text,
  onClick?: Click,
  iconIsImage?: unknown,
  latoFont?: unknown,
  attributes?: Attributes,
  thin?: unknown,
  sortable?: unknown,
): JQuery {
  const tile = tileWithText('kesto-ele-box', picture(iconOrImage, iconIsImage), title, text, latoFont);
  tile.toggleClass('thin', isOn(thin)).toggleClass('sort', isOn(sortable));
  return hintAttributes(listen(tile, onClick), attributes);
}

/** A row of a list, or the head of a notice. */
export function iconText(
  iconOrImage: string,
  title?: Text,
  text?: Text,
  onClick?: Click,
  iconIsImage?: unknown,
  latoFont?: unknown,
  attributes?: Attributes,
  noPadding?: unknown,
): JQuery {
  const tile = tileWithText('kesto-ele-icon-text', picture(iconOrImage, iconIsImage), title, text, latoFont);
  return hintAttributes(listen(tile.toggleClass('p-0', isOn(noPadding)), onClick), attributes);
}

/** A row with a title alone. The caller binds its click. */
export function iconTitle(
  iconOrImage: string,
  title?: Text,
  iconIsImage?: unknown,
  quicksandFont?: unknown,
  attributes?: Attributes,
): JQuery {
  const tile = div('kesto-ele-icon-title', [
    div('kesto-ele-icon-title-icon', picture(iconOrImage, iconIsImage)),
    div('kesto-ele-icon-title-text', boldTitle(title, isOn(quicksandFont) && 'quicksand fw-600')),
  ]);
  return hintAttributes(tile, attributes);
}

/** A tile with a plain title. A short text may stand in for the icon. */
export function boxElement(
  iconClasses?: string,
  title?: Text,
  textAsIcon?: Text,
  onClick?: Click,
  attributes?: Attributes,
): JQuery {
  const symbol = iconClasses
    ? div('kesto-ele-box-element-icon', icon(withPictureSet(iconClasses)))
    : !isUnset(textAsIcon) && div('kesto-ele-box-element-text-as-icon', getText(textAsIcon));
  const tile = div('kesto-ele-box-element', [symbol, div('kesto-ele-box-element-text', getText(title))]);
  return setAttributes(listen(tile, onClick), attributes);
}

function tileWithText(name: string, picture: Content, title: Text, text: Text, latoFont: unknown): JQuery {
  const words = [boldTitle(title, isOn(latoFont) && 'lato fw-600'), getText(text)];
  return div(name, [div(`${name}-icon`, picture), div(`${name}-text`, words).toggleClass('no-text', isUnset(text))]);
}

const boldTitle = (title: Text, font: string | false): Content =>
  !isUnset(title) && newElement('strong', getText(title), font);

const picture = (iconOrImage: string, isImage: unknown): Content =>
  isOn(isImage) ? img(iconOrImage) : icon(withPictureSet(iconOrImage));

/** Callers may name a picture alone: its set is what makes it an icon. */
function withPictureSet(classes: string): string {
  const set = /(kesto-c?icon)-/.exec(classes)?.[1];
  return set ? `${set} ${classes}` : classes;
}

function listen(tile: JQuery, onClick?: Click): JQuery {
  return onClick ? asButton(tile).on('click', () => onClick(tile)) : tile;
}
