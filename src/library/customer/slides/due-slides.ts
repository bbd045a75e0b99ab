import { isUnset } from '../../../pure/nothing';
import { isSlide } from '../../../pure/rows/offer';
import { isShown } from '../../../pure/rows/row';
import { offersOf } from '../content/offers-of';
import { temp_data } from '../state';
import { viewedSlides } from './viewed-slides';

/** When a view shows its slides: once, each slide once, or at every start. */
const [EACH_ONCE, ALWAYS] = [1, 2];

/** The intro slides of a view, as ids of offers. */
export const slidesOf = (view: Record<string, any>): string[] =>
  offersOf(view)
    .filter(([, offer]) => isSlide(offer) && isShown(offer))
    .map(([id]) => id);

/** Those that this customer has yet to see. */
export function dueSlides(view: Record<string, any>): string[] {
  const { content } = temp_data;
  // Whoever comes from a push notice, or back from another app, knows where they want to go.
  if (vrel.status.push_received === true || globalThis.$NoSlides === true) {
    vrel.status.push_received = null;
    content.slidesFinished = 'skipSlides';
  }
  const done = content.slidesFinished;
  if (done === 'skipSlides' || done.includes(view.id_location)) return [];
  const slides = slidesOf(view);
  const viewed = viewedSlides(view.id_location);
  const type = Number(view.slide_change_type);
  if (!viewed || type === ALWAYS) return slides;
  if (type === EACH_ONCE) return slides.filter((id) => !(viewed.s ?? []).includes(id));
  return isUnset(viewed.ts) ? slides : [];
}
