/*
 * The hidden input holds the rating, and the icons are only a picture of it. A tap writes the
 * input, show redraws the row from it, and the form then hears of the change.
 */
import { press } from '../../../../library/ui/elements/as-button';
import { labelWith } from '../../../../pure/label-with';
import { element } from '../../element';
import type { Form } from '../../form';
import { optionsOf } from '../../options';

/** A row of stars, or of other icons: a tap on one rates. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const [max, iconClasses, ratedClasses] = [Number(option('max')), option('ratingicon'), option('selected_class')];
  const value = form.helpers.getVal();
  const field = element('input', { type: 'hidden', name: form.current.col, value }) as HTMLInputElement;
  // The maximum is filled in once for the whole row, the place for the rating anew for each icon.
  const spoken = labelWith('rating_of', { '%max%': max });
  const stars = Array.from({ length: max }, (_star, index) => {
    const name = spoken.replace('%rating%', String(index + 1));
    const attributes = { 'data-value': index + 1, role: 'button', tabindex: 0, 'aria-label': name };
    return element('div', attributes, element('i', { class: iconClasses }));
  });
  const show = (): void => {
    // A stored 3.7 lights three icons. Empty text counts as 0 and other text as NaN, and neither
    // lights one.
    const rating = Math.floor(Number(field.value));
    for (const [index, star] of stars.entries()) {
      star.className = index < rating ? `ratingicon is-rated ${ratedClasses || ''}` : 'ratingicon';
      // Lit are all icons up to the rating, but pressed is only the one that equals it.
      star.setAttribute('aria-pressed', String(index + 1 === rating));
    }
  };
  show();
  return $(element('div', { class: 'iconrating' }, field, ...stars))
    .on('keydown', '.ratingicon', press)
    .on('click', '.ratingicon', ({ currentTarget: star }) => {
      field.value = star.dataset.value;
      show();
      form.helpers.changed($(star));
    });
}

export { collect } from '../hidden';

export const defaults = { ratingicon: 'ion-star', selected_class: 'error-yellow', max: 5 };

export const example = '4';
