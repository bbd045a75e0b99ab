import type { Id } from '../../../types/content';
import { swiper } from '../../ui/pages';
import { areBarsHidden, hideBars } from './hidden-bars';
import { show_slide } from './slide';

let timers: ReturnType<typeof setTimeout>[] = [];

/** Shows intro slides before anything else of the app, each on a page of its own. */
export function playSlides(slides: Id[]): void {
  for (const timer of timers) clearTimeout(timer);
  hideBars();
  const open = (id: Id, isFirst: boolean): void => {
    if (!isFirst && !$('.main.splashed').length) return; // the guest has left them already
    swiper.noSwiperAnimation = true;
    show_slide(id);
  };
  timers = slides.map((id, position) => setTimeout(open, 100 * position, id, !position));
  timers.push(setTimeout(holdStill, 1000));
}

/** Slides that fit the window don't scroll. */
function holdStill(): void {
  if (areBarsHidden() && !$('.main.splashed [data-id]').get().some(overflows)) hideBars(true);
}

function overflows(element: HTMLElement): boolean {
  const height = $(element).outerHeight() ?? 0;
  const isFloating = ['absolute', 'fixed'].includes(getComputedStyle(element).position);
  if (height === window.innerHeight || (element.dataset.designerGroup === 'video_inline' && isFloating)) return false;
  return $(element).position().top + height + 10 > window.innerHeight;
}
