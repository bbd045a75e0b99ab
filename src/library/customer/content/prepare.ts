import { play } from '../../content/play';
import { deferredScripts } from '../../core/deferred-scripts';
import { auth } from '../../identity/auth';
import { swiper } from '../../ui/pages';
import { temp_data } from '../state';
import { createIndex } from './content-index';

/**
 * Readies what lies around a new page: design, bars, links and index. The page itself comes first: it asks for the
 * window's size, which has the browser lay out whatever is new.
 */
export function prepare(args: { play_header?: boolean } | null = {}): void {
  const slider = $('#slider');
  drawAround(() => play.design(undefined, slider));
  if (args?.play_header !== false)
    drawAround(
      () => play.header(slider, { prepend: true }),
      () => play.bar(slider),
    );
  play.temp.header_instance.setState(false);
  temp_data.intervals.unbind_a_links ??= window.setInterval(kesto_unbind_links, 1000);
  createIndex();
  // Bars and members' categories follow the answer by themselves.
  drawAround(() => deferredScripts.afterHold(auth.isLoggedIn));
}

/** Pages slide in again. */
export function finalize(): void {
  swiper.noSwiperAnimation = false;
}

/** A look or a bar that fails must not cost the guest the content. */
export function drawAround(...steps: (() => unknown)[]): void {
  for (const step of steps) vrel.try(step, (error) => console.warn('Something around the page is missing.', error));
}

/** The ring of the start covers the page. */
export const isBehindRing = (): boolean => $('.firstLoader').length > 0;

/** Lets the guest see what stands so far. Behind the ring nobody would, and each frame keeps them waiting. */
export function afterPaint(step: () => void): void {
  if (isBehindRing()) queueMicrotask(step);
  else setTimeout(step, 50);
}
