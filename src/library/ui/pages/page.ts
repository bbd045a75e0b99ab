import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { div } from '../elements/element';
import { scale } from './scale';
import { fitHeight } from './slider';

export type PageAttributes = Record<string, unknown>;

/** Offers of these kinds look like all other pages. */
const COMMON_TYPES = ['offers', 'offers_public', 'default'];

/** A page and the content area in it. Both carry what the caller says of the page: screens find it by that. */
export function buildPage(attributes: PageAttributes, position: number): JQuery {
  const name = random.string();
  const { scale: factor, scaleString } = scale(`[data-sid="${name}"]`);
  const top = document.documentElement.classList.contains('WEB-IOS-IPHONE') ? 70 : 94;
  const shared = { ...attributes, 'data-design': designType(attributes['data-offer']) };
  const content = div('main', '', { id: 'content', ...shared, 'data-sid': name, 'data-s': factor });
  content.attr('style', `margin-top:${top}px;--scale:${factor};${scaleString}`);
  const page = div('swiper-slide no-bg-change', content, {
    id: 'main',
    ...shared,
    'data-swipe-index': position,
    'data-designer-group': 'containers',
  });
  fitHeight(page[0]);
  endWithContent(content[0]);
  return page;
}

/** In the flow, content that is scaled down keeps its full height: on small phones the page would go on below its end. */
function endWithContent(content: HTMLElement): void {
  if (typeof ResizeObserver === 'undefined') return;
  const observer = new ResizeObserver(() => {
    content.style.setProperty('--full-height', `${content.offsetHeight}px`);
  });
  observer.observe(content, { box: 'border-box' });
}

/** Businesses design the pages of their special offers apart. */
function designType(offer: unknown): string {
  const type = own(localCache.offers, String(offer))?.cart_type;
  return isUnset(type) || COMMON_TYPES.includes(type) ? 'design' : type;
}
