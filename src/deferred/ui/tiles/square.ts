import { getText } from '../../../library/core/get-text';
import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import type { Text } from '../../../library/ui/elements/display/tiles';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import { plainText } from '../../../pure/plain-text';
import { animatedBorderOnHover } from './animated-border';

export interface SquareOptions {
  checked?: boolean;
  disabled?: boolean;
  /** The whole tile is pressed, not only its icon and its words. */
  click_on_container?: boolean;
  icon_left?: boolean;
  float?: 'left';
  left?: string;
  font_size?: string;
  padding?: string;
  /** Around the title. */
  margin?: string;
  text?: Text;
  button?: Text;
  button_class?: string;
  button_absolute?: boolean;
}

export interface Square extends SquareOptions {
  title: Text;
  /** A picture, a ready block, or the classes of an icon. */
  visual: string | JQuery;
  /** Of twelve, on wide screens. */
  columns?: number | string;
  height?: string | number;
  onClick?: ((event: JQuery.TriggeredEvent) => void) | Unset;
  buttons?: JQuery[] | Unset;
  animatedBorder?: unknown;
  hoverScale?: unknown;
  scrollable?: unknown;
  sideSpace?: number | string;
}

/** On phones a choice is a wide tile with its icon at the start. */
const ON_PHONES: SquareOptions = {
  icon_left: true,
  click_on_container: true,
  font_size: '1.125rem',
  padding: '10px',
  margin: '5px 0',
};

/** A large tile for one of a few choices: how to pay, where to eat. */
export function squareTile(given: Square): JQuery {
  const isPhone = isMobileSize();
  const settings: Square = { ...given, ...(isPhone && ON_PHONES) };
  const { onClick, sideSpace } = settings;
  const press = (event: JQuery.TriggeredEvent): void => {
    if (onClick) onClick(event);
  };

  const picture = div('block w-100 icon text-center img-container', drawn(settings.visual));
  const heading = newElement('h2', getText(settings.title), 'text-center roboto fellipsis').css({
    fontSize: settings.font_size ?? '',
    margin: settings.margin ?? '',
  });
  const words = div('block w-100 text-center txt-container', heading);
  const tile = div('j-shadow kesto-ele-square pointer pos-relative', [picture, words]).css({
    height: isPhone ? 'auto' : settings.height || '150px',
    padding: settings.padding ?? `20px ${isUnset(sideSpace) ? 20 : sideSpace}px`,
  });
  if (!isUnset(settings.text)) words.append(div('kesto-block', getText(settings.text)));
  tile.toggleClass('kesto-ele-square-icon-left', isOn(settings.icon_left));
  tile.toggleClass('fleft', settings.float === 'left').toggleClass('o-scroll no-scrollbar', isOn(settings.scrollable));
  if (isOn(settings.checked)) tile.attr('data-checked', 1);
  if (isOn(settings.disabled)) tile.attr({ 'data-disabled': 1, 'aria-disabled': true });

  const pressed = isOn(settings.click_on_container) ? tile : picture.add(words);
  pressed.on('click', press);
  if (settings.button) tile.append(actionButton(heading.text(), settings, press));
  else if (onClick && !isOn(settings.disabled)) asButton(pressed.last()); // else the keyboard has the button
  if (settings.buttons) tile.append(div('inline-block pos-absolute tright', settings.buttons));
  if (isOn(settings.animatedBorder)) animatedBorderOnHover(tile);

  const large = Number(settings.columns || 2);
  const smaller = large + 1;
  const columns = `col-lg-${large} col-md-${smaller} col-sm-${smaller} col-xs-12 p-20`;
  const column = div(`${columns} ${isOn(settings.hoverScale) ? 'onHoverScale' : ''}`, tile);
  return isUnset(settings.left) ? column : column.css('left', settings.left);
}

/** Pictures and ready blocks stand as they are; a text names an icon. */
function drawn(visual: string | JQuery): Content {
  if (typeof visual !== 'string') return $(visual).css($(visual).is('img') ? { height: 45 } : { fontSize: 30 });
  const size = /(kesto-c?icon)/.exec(visual)?.[1];
  return icon(size ? `${size}-big ${visual}` : visual);
}

/** Tiles side by side have the same button: who hears it can tell it apart by the title. */
function actionButton(
  title: string,
  { button, button_class = '', button_absolute, disabled }: SquareOptions,
  press: (event: JQuery.TriggeredEvent) => void,
): JQuery {
  const text = `${getText(button)} ${icon('ion-android-arrow-forward')}`;
  const element = btn(`${button_class} kesto-btn-fat no-styles kesto-btn-100`, text, press);
  element.attr('aria-label', `${plainText(getText(button))} ${title}`);
  if (isOn(disabled)) element.addClass('disabled').attr('aria-disabled', 'true');
  if (isOn(button_absolute)) element.css({ position: 'absolute', bottom: 20, left: 10, width: 'calc(100% - 20px)' });
  return element;
}
