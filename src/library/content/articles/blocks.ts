import { PRICE_COLUMNS } from '../../../pure/rows/price';
import { asButton } from '../../ui/elements/as-button';
import { icon } from '../../ui/elements/icon';
import { join, part } from '../../ui/elements/part';
import type { Drawing } from '../renderer/drawing';
import { onTap } from '../renderer/on-tap';
import { picturePart } from '../renderer/picture-part';

/** What articles are made of. Each adds its block to the article and returns the article; templates of plug-ins do so too. */
export const blocks = {
  getPicture(article: JQuery, drawing: Drawing): JQuery {
    const classes = `square: isSquare(${drawing.column('menu_pics_type')})`;
    return join(article, picturePart(drawing, 'menu_pics', { classes }));
  },

  getTextContainer(article: JQuery, { column }: Drawing, picture = 'menu_pics'): JQuery {
    const text = part('div', 'text_container', {
      'v-bind:class': `{ 'text-container-text-only': !hasPicture(${column(picture)}) }`,
    });
    for (const [name, heading] of [['menu_name', { role: 'heading', 'aria-level': 2 }], ['menu_short_desc']] as const)
      join(text, part('div', name, { ...heading, ':html': `locale(${column(name)})` }));
    return join(article, text);
  },

  getRatingResults(article: JQuery, { args, column }: Drawing): JQuery {
    if (args.no_ratings === true) return article;
    const results = column('rating_results');
    return join(
      article,
      part('div', 'rating_results', {
        ':html': `getRatingStars(${results})`,
        'v-bind:class': `{ vHidden: !hasRatings(${results}, ${column('rating_public')}) }`,
        ...onTap(args, 'rating_results'),
      }),
    );
  },

  getPricing(article: JQuery, { args, column }: Drawing): JQuery {
    if (args.no_pricing === true) return article;
    const values = PRICE_COLUMNS.map(column).map(String);
    const price = { ':html': `getPricingOutput(${values})`, ...onTap(args, 'menu_price') };
    return join(article, part('div', 'price_container', price));
  },

  /** The row of the template's own buttons. Only an article that can be ordered shows it, unless `isAlwaysShown`. */
  getButtonContainer(article: JQuery, { args, column }: Drawing, isAlwaysShown = false): JQuery {
    if (args.no_buttons === true) return article;
    const mark = icon('ion-ios-information-outline', { 'data-designer': 'read_more_icon' });
    const more = part(
      'span',
      'read_more',
      {
        'v-bind:aria-label': "withName(label('information'))",
        'v-bind:class': `{ visible: hasInfoText(${column('menu_desc')}) }`,
        ...onTap(args, 'menu_desc'),
      },
      mark,
    );
    const row = part('div', 'button_container', isAlwaysShown ? {} : { 'v-bind:class': '{ hidden: !isBuyable() }' });
    return join(article, join(row, asButton(more)));
  },
};

/** Puts a button into the row, if the caller wants buttons at all. */
export function addButton(article: JQuery, button: JQuery): JQuery {
  article[0].querySelector(':scope > [data-designer="button_container"]')?.append(button[0]);
  return article;
}
