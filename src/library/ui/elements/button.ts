import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import { icons } from '../icons/icons';
import { asButton } from './as-button';
import { type Attributes, type Content, div, newElement, setAttributes } from './element';
import { icon } from './icon';
import { img } from './img';

type Click = ((this: HTMLElement, event: JQuery.TriggeredEvent) => void) | Unset;

/** Everyday buttons by one word: their text key, icon and colour. */
const COMMON = {
  add: ['ion-android-add', 'alert-kesto-2'],
  save: ['ion-android-create', 'button-new-blue'],
  edit: ['ion-android-create', 'button-blue'],
  continue: [icons.confirm, 'button-blue'],
  delete: ['ion-trash-a', 'button-red'],
  cancel: ['', 'button-dark'],
  create: ['ion-android-arrow-forward', 'alert-kesto-2'],
  close: ['ion-android-close', 'button-new-dark'],
};

const isCommon = (content: unknown): content is keyof typeof COMMON =>
  typeof content === 'string' && Object.keys(COMMON).includes(content);

/** A button whose click stays its own: one that stands in a clickable tile doesn't press the tile. */
export function btn(classes: string | Unset, content: Content, onClick?: Click, attributes?: Attributes): JQuery {
  const [iconClasses, colour] = isCommon(content) ? COMMON[content] : ['', ''];
  const text = isCommon(content)
    ? [label(content), iconClasses && icon(iconClasses)].filter(Boolean).join(' ')
    : content;
  const button = newElement('a', text, ['kesto-btn', classes, colour].filter(Boolean).join(' '));
  button.on('click', (event) => {
    keepClick(event);
    if (onClick) onClick.call(event.currentTarget, event);
  });
  asButton(button);
  if (attributes && isOn(attributes.new))
    button.append(newElement('span', label('new').toUpperCase(), 'kesto-btn-badge-new'));
  return setAttributes(button, attributes);
}

export function keepClick(event: JQuery.TriggeredEvent): void {
  event.preventDefault();
  event.stopPropagation();
}

/** Looks like a button and acts like a link: its click goes on to whatever lies around it. */
export function link(classes?: string, content?: Content, onClick?: Click, attributes?: Attributes): JQuery {
  const element = newElement('a', content, `kesto-btn ${classes || 'button-no-bg'}`);
  if (onClick) element.on('click', onClick);
  return element.attr(attributes || {});
}

interface SquareOptions {
  button_text?: string | number;
  button_img?: string;
  button_bg_color?: string;
  pointer_class?: string;
  small_font?: boolean;
}

/** A large square of the station's dashboards and of choices: picture, number or icon, and a title below. */
export function btn_squared(
  mdColumns: number | string,
  xsColumns: number | string,
  classes: string | Unset,
  iconClasses: string | Unset,
  title: Content,
  text?: Content,
  onClick?: (() => void) | Unset,
  given?: SquareOptions | Unset,
): JQuery {
  const options = given || {};
  const columns = `col-md-${mdColumns || 3}${xsColumns ? ` col-xs-${xsColumns}` : ''}`;
  const box = div(`block w-100 p-5 b-radius-5 ${classes || ''}`, visual(iconClasses || '', options));
  if (options.button_bg_color) box[0].style.setProperty('background', options.button_bg_color, 'important');
  box.append(div(`block w-100 p-10 fw-600${options.small_font ? '' : ' f-16'}`, title));
  if (!isUnset(text)) box.append(newElement('span', text, 'block w-100 p-5'));
  const square = div(`${columns} text-center ${options.pointer_class || 'pointer'} workflow-action`, box);
  square.css('padding', 5);
  return onClick ? asButton(square).on('click', () => onClick()) : square;
}

function visual(iconClasses: string, { button_img, button_text }: SquareOptions): Content {
  if (button_img) return img(button_img);
  if (!isUnset(button_text)) return newElement('strong', button_text, 'f-50 block w-100');
  return icon(`${iconClasses} block w-100 f-50`);
}
