import { Swiper } from 'swiper';
import { EffectFade } from 'swiper/modules';
import { isOff, isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import { plainText } from '../../../pure/plain-text';
import { asButton } from '../elements/as-button';
import { div, newElement } from '../elements/element';
import { icon } from '../elements/icon';
import { playByItself } from './autoplay';
import { markForDesigner } from './designer-marks';

type Flag = boolean | 0 | 1;

export interface CarouselOptions {
  /** How many items are in view. */
  items?: number;
  /** A click shows the item's picture in full size. */
  clickable?: Flag;
  loop?: Flag;
  rewind?: Flag;
  nav?: Flag;
  dots?: Flag;
  autoplay?: Flag;
  autoplayTimeout?: number;
  /** Single items fade into each other, or move when this names anything but a way of fading. */
  animateIn?: string;
  mouseDrag?: Flag;
  touchDrag?: Flag;
  pullDrag?: Flag;
  rtl?: Flag;
  startPosition?: number | Unset;
}

/** Elements side by side, of which a few are in view. */
export function carousel(items: JQuery[], given?: CarouselOptions | Unset): JQuery {
  const options = given || {};
  const visible = Number(options.items) || 3;
  const slides = items.map((item, at) => div('owl-item', item.toggleClass('displayNone', at > 0)));
  const stage = div('owl-stage-outer', div('owl-stage', slides), isOn(options.rtl) && { dir: 'rtl' });
  // The pages stay where they are while the carousel is moved.
  const element = div('owl-carousel owl-theme swiper-no-swiping', stage);
  if (options.clickable)
    for (const item of items)
      asButton(item).on('click', () => vrel.modal.templates.imgZoom(item.find('img').addBack('img').attr('src') ?? ''));
  setTimeout(() => element.find('.displayNone').removeClass('displayNone'), 1000);

  const canLoop = items.length >= 2 * visible;
  const fades = visible === 1 && /fade/i.test(options.animateIn || 'fadeIn');
  const slider = new Swiper(stage[0], {
    modules: [EffectFade],
    wrapperClass: 'owl-stage',
    slideClass: 'owl-item',
    slideActiveClass: 'active',
    containerModifierClass: 'owl-',
    noSwiping: false,
    effect: fades ? 'fade' : 'slide',
    fadeEffect: { crossFade: true }, // or texts and transparent pictures pile up
    slidesPerView: visible,
    speed: 400,
    loop: !!options.loop && canLoop,
    rewind: !!options.rewind || (!!options.loop && !canLoop),
    initialSlide: isUnset(options.startPosition) ? 0 : options.startPosition,
    simulateTouch: !isOff(options.mouseDrag),
    allowTouchMove: !isOff(options.touchDrag),
    resistanceRatio: isOff(options.pullDrag) ? 0 : 0.85,
  });

  if (items.length > visible) {
    if (!isOff(options.nav)) element.append(arrows(slider));
    if (!isOff(options.dots)) element.append(dots(slider, items.length, visible));
  }
  if (options.autoplay) playByItself(slider, element, options.autoplayTimeout || 3000);
  letGoWhenRemoved(slider, element[0]);
  markForDesigner(element);
  return element;
}

function arrows(slider: Swiper): JQuery {
  const arrow = (way: string, name: string, iconClasses: string, turn: () => unknown): JQuery =>
    newElement('button', icon(iconClasses), `owl-${way}`, {
      type: 'button',
      'aria-label': plainText(label(name)).trim(),
    }).on('click', turn);
  return div('owl-nav', [
    arrow('prev', 'back', 'ion-chevron-left', () => slider.slidePrev()),
    arrow('next', 'next', 'ion-chevron-right', () => slider.slideNext()),
  ]);
}

/** One dot for each view full of items. */
function dots(slider: Swiper, count: number, visible: number): JQuery {
  const views = Array.from({ length: Math.ceil(count / visible) }, (_view, at) => at);
  const buttons = views.map((at) =>
    newElement('button', '<span></span>', 'owl-dot', { type: 'button', 'aria-label': at + 1 }).on('click', () =>
      slider.params.loop ? slider.slideToLoop(at * visible) : slider.slideTo(at * visible),
    ),
  );
  const mark = (): void => {
    const { realIndex, params } = slider;
    const isAtEnd = !params.loop && realIndex + visible >= count;
    const active = isAtEnd ? views.length - 1 : Math.floor(realIndex / visible);
    for (const at of views) buttons[at].toggleClass('active', at === active);
  };
  slider.on('slideChange', mark);
  mark();
  return div('owl-dots', buttons);
}

function letGoWhenRemoved(slider: Swiper, element: HTMLElement): void {
  if (typeof ResizeObserver === 'undefined') return;
  const observer = new ResizeObserver(() => {
    if (element.isConnected) return;
    observer.disconnect();
    slider.destroy();
  });
  observer.observe(element);
}
