import type { Swiper } from 'swiper';
import type { Unset } from '../../../pure/nothing';
import { active } from '../../core/active';
import { isGroupApp } from '../../core/running-app';
import { stayHere } from '../../core/trip';
import { div } from '../elements/element';
import { COVER, swallowSecondTap } from '../second-tap';
import { followBrowser, keepEntry } from './history';
import { buildPage, type PageAttributes } from './page';
import { createSlider, removePages, restoreHeader, turnToNewPage } from './slider';

/**
 * The pages of the guest's app, side by side: whatever goes deeper opens to the right of where the user is, and the
 * way back draws nothing anew. Screens are drawn into `container`, the content area of the newest page.
 */
export const swiper = {
  /** While true, new pages are there at once. */
  noSwiperAnimation: false,

  /** Creates the slider, once for the life of the page. */
  ele(force = false): void {
    if (force !== true) mySwiper ??= globalThis.$KESTO_SWIPER ?? null;
    if (mySwiper && force !== true) return;
    mySwiper = createSlider();
    followBrowser(mySwiper);
    globalThis.$KESTO_SWIPER = mySwiper;
  },

  /** Swallows taps until it is called with `true`. */
  prevent(remove = false): void {
    if (remove === true) $(`.${COVER}`).remove();
    else $(document.body).append(div(COVER));
  },

  /** Opens a page and goes there. With the attribute `stay` it waits beside the active one, to be drawn in advance. */
  new(given?: PageAttributes | Unset): void {
    const attributes = given || {};
    const slider = mySwiper as Swiper;
    const position = slider.slides.length;
    swallowSecondTap();

    $(slider.wrapperEl).append(buildPage(attributes, position));
    slider.update();
    useNewest();
    if (attributes.stay !== true) {
      turnToNewPage(slider, swiper.noSwiperAnimation ? 0 : 400);
      restoreHeader();
    }
    vrel.try(keepEntry); // the first page shows even if it was to wait
  },

  /** Removes the page at a position of the slider. */
  delete(index: number): void {
    remove((_page, position) => position === index);
    useNewest();
  },

  /** A group app keeps its list of member apps, unless forced. */
  delete_all(createFirst = false, attributes?: PageAttributes | '', force = false): void {
    const keepsList = isGroupApp() && force !== true;
    if (keepsList) swiper.delete_all_with_match((page) => !$(page).children('#content').hasClass('hotels'));
    else remove(() => true);
    if (createFirst === true) swiper.new(attributes);
  },

  delete_all_from_here(): void {
    remove((_page, position, shown) => position > shown);
  },

  /** For plug-ins. */
  delete_all_behind(): void {
    remove((_page, position, shown) => position < shown);
  },

  delete_all_with_match(predicate: (page: HTMLElement) => unknown): void {
    const next = (): number => pages().findIndex((page) => predicate(page) === true);
    for (let at = next(); at >= 0; at = next()) swiper.delete(at);
  },

  /** Until the page is back, nothing can turn it forward again. */
  go_back(removePage = false, callback?: (() => void) | Unset): void {
    const slider = mySwiper as Swiper;
    const left = slider.slides[slider.activeIndex];
    slider.allowSlideNext = false;
    slider.slidePrev(200);
    setTimeout(() => {
      const position = slider.slides.indexOf(left);
      if (removePage === true && position >= 0) swiper.delete(position);
      slider.allowSlideNext = true;
      if (callback) callback();
    }, 202);
  },

  /** For plug-ins. */
  go_to_first_slide(): void {
    mySwiper?.slideTo(0);
  },

  /** Draws the start screen anew. */
  home(_keepHotel?: unknown): void {
    stayHere();
    swiper.delete_all();
    Object.assign(active, { offer_parent: 0, category: 0, offer: 0 });
    vrel.platforms.mobile.modules.content.show();
  },

  getActive(): JQuery {
    return $(pages()).filter('.swiper-slide-active');
  },

  /** Lets the element's page end where its content does, without room for the bottom bar. For plug-ins. */
  removeSafePadding(element: JQuery | HTMLElement): void {
    $(element as HTMLElement)
      .closest('#content')
      .addClass('remove-safe-padding');
  },

  /** For plug-ins. */
  getCurrentScale(element: JQuery | HTMLElement): number {
    const transform = $(element as HTMLElement)
      .closest('#content')
      .css('transform');
    return Number.parseFloat(transform?.split('(')[1]) || 1;
  },
};

const pages = (): HTMLElement[] => mySwiper?.slides ?? [];

function useNewest(): void {
  container = $(pages()).last().children('#content');
}

function remove(isMeant: (page: HTMLElement, position: number, shown: number) => boolean): void {
  if (!mySwiper) return;
  const { activeIndex } = mySwiper;
  removePages(
    mySwiper,
    pages().filter((page, position) => isMeant(page, position, activeIndex)),
  );
}
