import { parseJson } from '../../../pure/json';
import { ratingOf, showsRating } from '../../../pure/rows/article';
import { icon } from '../../ui/elements/icon';

const MOST = 5;
const DESIGN = {
  default_icon: 'ion-ios-star-outline',
  selected_icon: 'ion-star',
  /** Without these the sheets decide, where the owner may have chosen one for all stars. */
  default_color: '',
  selected_color: '',
};

export function getRatingStars(rating_results: string, starsOnly = false): string {
  const most = Number(global_settings.rating_max_value) || MOST;
  const design: typeof DESIGN = { ...DESIGN, ...parseJson(global_settings.rating_design) };
  const { average, count } = ratingOf({ rating_results });
  const capped = Math.min(Math.max(0, average), most);
  const star = (classes: string, colour: string): string =>
    icon(classes, { 'data-designer': 'rating_star', style: colour && `color: ${colour}` });
  const filled = Math.ceil(capped);
  const stars =
    star(design.selected_icon || DESIGN.selected_icon, design.selected_color).repeat(filled) +
    star(design.default_icon || DESIGN.default_icon, design.default_color).repeat(most - filled);
  if (starsOnly) return stars;
  return `${stars}<span data-designer="rating_average">${format.round(capped, 2)}</span>
    <div data-designer="rating_text">${count || 0} ${label('ratings')}</div>`;
}

export function hasRatings(rating_results: string, rating_public: any): boolean {
  return showsRating({ rating_results, rating_public });
}
