import { asButton } from '../../ui/elements/as-button';
import { part } from '../../ui/elements/part';
import type { PlayArgs } from '../renderer/args';
import { columns } from '../renderer/columns';
import { onTap } from '../renderer/on-tap';
import { picturePart } from '../renderer/picture-part';
import { showOfferInfo } from './offer-info';

const column = columns.getColumnName;

function getPicture(_id: unknown, heading: JQuery, args: PlayArgs): JQuery {
  return heading.append(picturePart('picture', column(args.columns.picture)));
}

/** The head of a page. Only offers have a description to show. */
function heading(id: unknown, element: JQuery, args: PlayArgs): JQuery {
  const title = part('div', 'title', { ':html': `locale(${column(args.columns.title)})` });
  const info = part('i', 'info_icon', {
    class: icon.info,
    'v-bind:aria-label': "label('information')",
    'v-bind:class': `{ displayNone: !hasInfoText(${column('cart_desc')}) }`,
    ...onTap('info_icon'),
  });
  return getPicture(id, element, args).append(part('div', 'text_container', {}, [title, asButton(info)]));
}

/** The page of the app's only offer needs no head: there is nothing to tell it from. */
function hasOnlyOneOffer(slider: typeof mySwiper): boolean {
  const page = slider?.slides[slider.activeIndex];
  return vrel.helpers.hasOnlyOneOffer()[0] && Number(page?.dataset.category) === 0;
}

export const headings = {
  templates: { _all: { getPicture }, headings: heading },
  methods: { headings: { hasOnlyOneOffer } },
  bindings: { headings: { MOBILE: { info_icon: showOfferInfo } } },
};
