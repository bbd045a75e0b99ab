import { Swiper } from 'swiper';
import { EffectFade } from 'swiper/modules';
import { sameId } from '../../../pure/same-id';
import { prefersStillness } from '../../../pure/stillness';
import { active, shownPage } from '../../core/active';
import { stayHere } from '../../core/trip';
import { hasRing } from '../focus';
import { isCovered } from './covers';

/** The slider that the app's pages lie on. Pages are turned by touch; a mouse selects their text. */
export function createSlider(): Swiper {
  const slider = new Swiper('#slider', {
    modules: [EffectFade],
    effect: fades() ? 'fade' : 'slide',
    speed: 400,
    touchAngle: 30,
    threshold: 16,
    resistanceRatio: 0,
    simulateTouch: false,
    noSwipingSelector: '.swiper-no-swiping, .kesto-ele-h-scrollable',
  });
  slider.on('transitionEnd', settle);
  slider.on('slidePrevTransitionStart', stayHere);
  slider.on('activeIndexChange', openPlace);
  slider.on('activeIndexChange', moveFocus);
  slider.on('activeIndexChange slidesUpdated', keepOthersOut);
  window.addEventListener('resize', fitHeights);
  return slider;
}

/** Wide windows have no edge for a page to come from, and some people are troubled by motion. */
function fades(): boolean {
  const isWide = window.innerWidth > 1024 && document.body.dataset.platform === 'mobile';
  return isWide || global_settings['swipe-effect'] === 'fade' || prefersStillness();
}

/** Where the user is. That is kept with the slider, as both outlive a reload of the library. */
const SHOWN = 'shown-page';

/** Turns to the next page without having left this one: it was not the user who turned. */
export function turnToNewPage(slider: Swiper, duration: number): void {
  const { slides, activeIndex } = slider;
  $(slider.el).data(SHOWN, slides[activeIndex + 1] ?? slides[activeIndex]);
  slider.el.getBoundingClientRect(); // a page that was never laid out would be there at once, without fading in
  slider.slideNext(duration, false);
}

/** After each turn the header is whole again, and a page that was good for one visit goes. */
function settle(slider: Swiper): void {
  const left: HTMLElement | undefined = $(slider.el).data(SHOWN);
  const shown = slider.slides[slider.activeIndex];
  if (left === shown) return;
  $(slider.el).data(SHOWN, shown);
  restoreHeader();
  if (left?.isConnected && $(left).has('[data-delete-on-swipe-back="1"]').length)
    vrel.plugins.swiper.delete(slider.slides.indexOf(left));
}

export const restoreHeader = (): void => vrel.try(() => vrel.play.temp.header_instance.setState(false));

/** After a step back, the basket belongs to the page that is shown. On a page of no offer it stays that of the last one. */
function openPlace(): void {
  const { offer = '0', category = '0' } = shownPage()?.dataset ?? {};
  const isOpen = sameId(active.offer, offer) && sameId(active.category, category);
  if (offer !== '0' && !isOpen) Object.assign(active, { offer, category: category === '0' ? 0 : category });
}

/** Takes pages away without moving the one that is shown. */
export function removePages(slider: Swiper, pages: HTMLElement[]): void {
  const shown = slider.slides[slider.activeIndex];
  const position = slider.activeIndex;
  $(pages).remove();
  slider.update();
  slider.slideTo(shown?.isConnected ? slider.slides.indexOf(shown) : position, 0, false);
}

/** The tabulator and screen readers stay on the page that is shown. */
function keepOthersOut(slider: Swiper): void {
  slider.slides.forEach((page, position) => {
    page.inert = position !== slider.activeIndex;
  });
}

/** The start view has no title, nor has an offer that only leads to others. */
const BEGINNING = '[data-designer="title"], [role="button"]';

/** What was pressed last on each page. */
const pressed = new WeakMap<Element, HTMLElement>();

/** The keyboard goes on where a page was left, and begins a new one at its title. A dialog keeps the focus. */
function moveFocus(): void {
  const isByKeyboard = hasRing(document.activeElement) && !document.activeElement?.matches('.without-ring');
  const last = document.activeElement?.closest<HTMLElement>('[role="button"], a');
  const left = last?.closest('.swiper-slide');
  if (last && left) pressed.set(left, last);
  // A new page is drawn first.
  queueMicrotask(() => {
    const page = shownPage();
    if (!page || isCovered()) return;
    const known = pressed.get(page);
    const target = known?.isConnected ? known : page.querySelector<HTMLElement>(BEGINNING);
    target?.focus({ preventScroll: true });
    if (target && !isByKeyboard) hideRing(target);
  });
}

/** Browsers take a focus for the keyboard's, also when a script has moved it after a tap. */
function hideRing(element: HTMLElement): void {
  element.classList.add('without-ring');
  element.addEventListener('blur', () => element.classList.remove('without-ring'), { once: true });
}

/** A page is as high as the window, and scrolls by itself. */
export function fitHeight(page: HTMLElement): void {
  page.style.setProperty('height', `${window.innerHeight}px`, 'important');
}

function fitHeights(): void {
  mySwiper?.slides.forEach(fitHeight);
}
