import type { OfferRow } from '../../../types/content';
import { asButton } from '../../ui/elements/as-button';
import { part } from '../../ui/elements/part';
import { articles } from '../cache/articles';
import type { Drawing } from '../renderer/drawing';
import { onTap } from '../renderer/on-tap';
import { picturePart } from '../renderer/picture-part';
import { addBlock, entriesOf, entryOf } from '../renderer/template';
import { showOfferInfo } from './offer-info';

function getPicture(heading: JQuery, drawing: Drawing): JQuery {
  return heading.append(picturePart(drawing, 'picture', { from: drawing.args.columns.picture }));
}

/** The head of a page. Only offers have a description to show. */
function heading(element: JQuery, drawing: Drawing): JQuery {
  const { args, column } = drawing;
  const title = part('div', 'title', {
    role: 'heading',
    'aria-level': 1,
    tabindex: -1,
    ':html': `locale(${column(args.columns.title)})`,
  });
  const info = part('i', 'info_icon', {
    class: icon.info,
    'v-bind:aria-label': "label('information')",
    'v-bind:class': `{ displayNone: !hasInfoText(${column('cart_desc')}) }`,
    ...onTap(args, 'info_icon'),
  });
  addBlock('headings', 'getPicture', element, drawing, args);
  return element.append(part('div', 'text_container', {}, [title, asButton(info)]));
}

/**
 * The page of the app's only offer needs no head: there is nothing to tell it from. One that a table code has singled
 * out keeps it.
 */
function hasOnlyOneOffer(this: { $el?: Element }, slider: typeof mySwiper): boolean {
  const page = this.$el?.closest<HTMLElement>('.swiper-slide') ?? slider?.slides[slider.activeIndex];
  const isSingledOut = (window as Record<string, any>)['h-a-c-o'] === true;
  return !isSingledOut && articles.hasOnlyOneOffer()[0] && Number(page?.dataset.category) === 0;
}

function info_icon(this: OfferRow): void {
  showOfferInfo(this);
}

export const headings = {
  templates: { _all: entriesOf({ getPicture }), headings: entryOf(heading) },
  methods: { headings: { hasOnlyOneOffer } },
  bindings: { headings: { MOBILE: { info_icon } } },
};
