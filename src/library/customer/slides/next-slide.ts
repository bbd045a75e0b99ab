import { isUnset } from '../../../pure/nothing';
import { sameId } from '../../../pure/same-id';
import { active } from '../../core/active';
import { swiper } from '../../ui/pages';
import { temp_data } from '../state';
import { slidesOf } from './due-slides';
import { showBars } from './hidden-bars';
import { rememberSlides } from './viewed-slides';

/** Goes on to the next slide, and from the last one to the content. */
export function nextSlide(): void {
  const { slides, activeIndex } = mySwiper ?? { slides: [], activeIndex: 0 };
  if (activeIndex < slides.length - 1) {
    mySwiper?.slideNext();
    return;
  }
  slidesFinished();
  const member = active.hotel();
  if (!sameId(member, 0)) active.override_hotel = String(member); // also for the pages that come now
  showStart();
}

/** The customer has seen the slides of this view, also those that were not due. */
export function slidesFinished(): void {
  const { id_location, slide_last_change } = loc;
  const stamp = isUnset(slide_last_change) ? time.timestamp.UTC() : slide_last_change;
  rememberSlides(id_location, stamp, slidesOf(loc));
  const { content } = temp_data;
  if (content.slidesFinished !== 'skipSlides') content.slidesFinished.push(id_location);
  showBars();
}

/** Ends the slides from outside, and closes a side menu that a plug-in has opened. */
export function closeSlidesAndSidebar(): void {
  if ($('.kesto-mobile-sidebar').length) $('.kesto-sidebar-close-simulator i').trigger('click');
  endSlides();
}

export function endSlides(): void {
  if (!$('.main.splashed').length) return;
  slidesFinished();
  showStart();
}

function showStart(): void {
  swiper.delete_all();
  vrel.platforms.mobile.modules.content.show();
}
