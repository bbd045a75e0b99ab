import { labelWith } from '../../../pure/label-with';
import type { Unset } from '../../../pure/nothing';
import type { Text } from '../../../types/content';
import { deferredScripts } from '../../core/deferred-scripts';
import { getText } from '../../core/get-text';
import { asButton } from '../../ui/elements/as-button';
import { type Content, div, newElement } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { img } from '../../ui/elements/img';
import { addTip } from '../../ui/elements/tip';

const BLOCK = 'kesto-header-block';
const INNER = 'block w-100 fleft';

type Size = number | string;
type Click = ((block: JQuery) => void) | null;

export interface ButtonOptions {
  btn_classes?: string;
  text_classes?: string;
  badge?: Text;
  badge_class?: string;
  badge_small?: boolean;
  /** A hint, which only wide screens show. */
  tip?: Text;
  /** The hint is there at once, and stays until it is closed. */
  tip_force?: boolean;
  /** Names whose service a picture stands for. */
  powered_by?: string;
}

/** Where blocks go: the header that is being built, else the one of the page. */
const target = (): JQuery => $((vrel.header.active_header ?? '#kesto-header') as JQuery);

const iconArea = (): JQuery => target().children(`.${BLOCK}.icons`);

/** The parts of a header, each as wide as `size` of twelve columns. They go into the header unless they are `detached`. */
export const blocks = {
  new_block(size: Size, leftContent?: Content, rightContent?: Content, classes?: string, detached?: boolean): JQuery {
    const right = div('right-content', rightContent);
    const parts = leftContent ? [div('left-content', leftContent), right] : right.css('width', '100%');
    return insert(block(size, '', classes, div(INNER, parts)), detached);
  },

  new_text(size: Size, html: Content, classes?: string, detached?: boolean): JQuery {
    return insert(block(size, 'text', classes, div(`${INNER} f-18 fw-400`, html)), detached);
  },

  new_icon_text(
    size: Size,
    iconClasses: string,
    text: Content,
    classes?: string,
    onClick?: Click,
    options?: ButtonOptions | Unset,
  ): JQuery {
    const opts = options || {};
    const inner = div(join(INNER, opts.btn_classes), [
      icon(iconClasses),
      div(join('block w-100', opts.text_classes), text),
      opts.badge && badge(opts.badge, opts),
    ]);
    if (opts.tip && !isMobileSize()) setTimeout(() => addHint(inner, opts), 1000);
    return button(block(size, 'icon-text', classes, inner), onClick);
  },

  new_img(size: Size, url: string, classes?: string, onClick?: Click, options?: ButtonOptions | Unset): JQuery {
    const { btn_classes, powered_by } = options || {};
    const source = powered_by && div('powered-by').text(labelWith('powered_by', { '%name%': powered_by }));
    return button(block(size, '', classes, div(join(INNER, btn_classes), [img(url), source])), onClick);
  },

  new_content(
    size: Size,
    content: Content,
    classes?: string,
    onClick?: Click,
    options?: ButtonOptions | Unset,
  ): JQuery {
    const inner = div(join(INNER, options ? options.btn_classes : ''), content);
    for (const element of inner.find('[data-label]')) $(element).html(label(element.dataset.label ?? ''));
    return button(block(size, '', classes, inner), onClick);
  },

  /** Adds an icon to the area at the end of the header. */
  new_icon(iconClasses: string, onClick?: Click): JQuery {
    if (!iconArea().length) target().append(div(`${BLOCK} icons fright col-md-1 col-xs-4`));
    const element = asButton($(icon(iconClasses)));
    if (onClick) element.on('click', () => onClick(element));
    iconArea().append(element);
    return element;
  },
};

const join = (...classes: (string | false | undefined)[]): string => classes.filter(Boolean).join(' ');

const block = (size: Size, kind: string, classes: string | undefined, inner: JQuery): JQuery =>
  div(join(BLOCK, kind, `col-md-${size}`, classes), inner);

/** The icons stay last. */
function insert(element: JQuery, detached?: boolean): JQuery {
  if (detached === true) return element;
  const icons = iconArea();
  if (icons.length) icons.before(element);
  else target().append(element);
  return element;
}

function button(element: JQuery, onClick?: Click): JQuery {
  if (onClick) asButton(element).on('click', () => onClick(element));
  target().append(element);
  return element;
}

const badge = (text: Text, { badge_class, badge_small }: ButtonOptions): JQuery =>
  newElement('span', getText(text, true), join('badge', badge_class, badge_small && 'badge-small'));

function addHint(element: JQuery, { tip, tip_force }: ButtonOptions): void {
  const text = getText(tip, true);
  if (tip_force !== true) addTip(element, 'bottom', text);
  else deferredScripts.when('deferred', () => vrel.plugins.popover.container(element, 'bottom', text, '', 200, 'p-20'));
}
