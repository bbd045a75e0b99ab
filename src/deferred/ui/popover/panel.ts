import { safeMarkup } from '../../../library/core/safe-markup';
import { asButton } from '../../../library/ui/elements/as-button';
import type { Content } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import type { Unset } from '../../../pure/nothing';
import { plainText } from '../../../pure/plain-text';
import { closeBoxes, openBox, type Side } from './box';
import { addOverlay, hasOverlay, removeOverlays } from './overlay';

export interface PanelOptions {
  side?: Side | Unset;
  content?: Content;
  animation?: string | Unset;
  minWidth?: number | string | Unset;
  /** Further classes of the box. */
  theme?: string | Unset;
  no_close_button?: boolean;
  /** Closes by itself once the pointer has been away for `auto_destroy_delay` ms. */
  auto_destroy?: boolean;
  auto_destroy_delay?: number | Unset;
  clearTitleAttribute?: boolean;
  /** A layer behind the box, whose click closes it. */
  overlay?: boolean;
  /** Runs before the user, or time, closes the box. */
  closeFn?: (() => void) | Unset;
  distance?: number | string | Unset;
  fit_window?: boolean;
  not_iphone_btns?: boolean;
}

/** Opens a panel beside the target, to stay until it is closed, and returns the element that holds its content. */
export function openPanel(target: JQuery | null | undefined, options: PanelOptions): JQuery {
  if (!target?.length) return $(); // there is nothing that it could stand beside
  if (target.hasClass('popover-bound')) closePanel(target);
  const id = random.string();
  const { content } = options;
  const theme = [
    'popover-shadow',
    options.fit_window ? 'tooltip-fit' : 'popover-max-width-250',
    options.not_iphone_btns !== true && 'popover-iphone-btns',
    id,
    options.theme,
    `popover-${options.animation || 'grow'}`,
  ];
  const box = openBox(target, typeof content === 'string' ? safeMarkup(content) : content, {
    side: options.side || 'right',
    distance: options.distance,
    minWidth: options.minWidth || 0,
    theme: theme.filter(Boolean).join(' '),
  });
  const inner = box.attr('r', id).children('.popover-content');
  target.addClass(`popover-bound popover-${id}`).attr('data-tt', id);
  if (typeof content === 'string') target.attr('title', plainText(content));

  const close = (clearTitle = false): void => {
    if (options.closeFn) options.closeFn();
    closePanel(target, clearTitle);
  };
  if (options.no_close_button !== true) addCloser(inner, target, close);
  if (options.auto_destroy === true) closeWhenLeft(target, box, options, close);
  if (options.overlay === true) addOverlay(box.attr('with-overlay', 1), close).css('background', 'rgba(0, 0, 0, 0.1)');
  return inner;
}

/** Closes and unbinds whatever the elements carry. Their titles keep the text, or are cleared. */
export function closePanel(elements: JQuery, clearTitle = false): void {
  for (const element of elements.toArray().map((found) => $(found))) {
    const id = element.attr('data-tt');
    const box = id ? $(`.popover-base[r="${id}"]`) : $();
    closePanel(box.find('[data-tt]')); // the menus that its entries have opened
    if (hasOverlay(box)) removeOverlays();
    closeBoxes(box);
    unbind(element);
    element.removeClass(`mouseover popover-${id}`).removeAttr('data-tt data-auto-destroy-selector');
    const title = element.attr('title');
    if (clearTitle || title) element.attr('title', clearTitle ? '' : plainText(title));
  }
}

export function closeAllPanels(): void {
  closeBoxes($('.popover-base'));
  removeOverlays();
}

export function unbind(elements: JQuery): void {
  for (const element of elements.toArray()) $(element).triggerHandler('closeTip');
  elements.off('.popover').removeClass('popover-bound');
}

/** Whoever opened the panel with a button goes on in it, and leaves it with Escape. */
function addCloser(inner: JQuery, target: JQuery, close: () => void): void {
  const mark = asButton($(icon(`${globalThis.icon.times} plainmodal-close`, { 'aria-label': label('close') })));
  mark.on('click', () => close());
  inner.addClass('with-closer').append(mark);
  inner.on('keydown', (event) => {
    if (event.key === 'Escape') close();
  });
  if (target.is('a, button, [role="button"]') && target.is(':focus')) mark[0].focus({ preventScroll: true });
}

function closeWhenLeft(
  target: JQuery,
  box: JQuery,
  { auto_destroy_delay: delay, clearTitleAttribute }: PanelOptions,
  close: (clearTitle: boolean) => void,
): void {
  const id = box.attr('r');
  const both = target.add(box).attr('data-auto-destroy-selector', `.popover-base.${id}`);
  let timer = 0;
  const wait = (): void => {
    clearTimeout(timer);
    timer = window.setTimeout(() => {
      // Whoever has closed it, or opened another one here, has done with this one.
      const isOpen = target.attr('data-tt') === id;
      if (isOpen && !both.is('.mouseover')) close(clearTitleAttribute === true);
    }, delay || 4000);
  };
  both.on('mouseover.popover mouseout.popover', (event) => {
    $(event.currentTarget).toggleClass('mouseover', event.type === 'mouseover');
    wait();
  });
  wait();
}
