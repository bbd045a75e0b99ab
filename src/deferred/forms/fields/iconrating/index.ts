import { asButton } from '../../../../library/ui/elements/as-button';
import { input } from '../../../../library/ui/elements/controls/input';
import { div, newElement } from '../../../../library/ui/elements/element';
import type { Form } from '../../form';
import { optionsOf } from '../../options';

/** A row of stars, or of other icons: a tap on one rates. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const [max, iconClasses, ratedClasses] = [Number(option('max')), option('ratingicon'), option('selected_class')];
  const field = input(form.current.col ?? '', 'hidden', form.helpers.getVal());
  const stars = Array.from({ length: max }, (_star, index) => {
    const star = div('', newElement('i', '', iconClasses))[0];
    star.setAttribute('data-value', String(index + 1));
    star.setAttribute('aria-label', label('rating_of', null, false, { '%rating%': index + 1, '%max%': max }));
    return star;
  });
  const show = (): void => {
    const rating = Number(field.val());
    for (const [index, star] of stars.entries()) {
      star.className = index < Math.floor(rating) ? `ratingicon is-rated ${ratedClasses || ''}` : 'ratingicon';
      star.setAttribute('aria-pressed', String(index + 1 === Math.floor(rating)));
    }
  };
  show();
  asButton($(stars));
  return div('iconrating', [field, ...stars]).on('click', '.ratingicon', ({ currentTarget: star }) => {
    field.val(star.dataset.value);
    show();
    form.helpers.changed(star);
  });
}

export { collect } from '../hidden';

export const example = '4';
