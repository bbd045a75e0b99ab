import { isListed } from '../../../pure/rows/offer';
import { isShown } from '../../../pure/rows/row';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import { active } from '../../core/active';
import { keepDrawn } from '../../core/react';
import { getOffer } from './elements/offer';
import { offersOf } from './offers-of';
import {
  arrange,
  fillWindow,
  keepElements,
  leaveLaterPages,
  newPage,
  onRecreate,
  placeOf,
  reusePage,
  tellIfEmpty,
} from './page';
import { finalize, prepare } from './prepare';

/** Lists the offers of the shown view, or the members of a group of offers. */
export function show_offers(parent?: Id | null, args?: { container?: JQuery } | null): void {
  const offerParent = parent || 0;
  Object.assign(active, { category: 0, offer: 0, offer_parent: offerParent });
  leaveLaterPages();
  const place = { parent: offerParent, offer: 0, category: 0 };
  container = args?.container ? reusePage(args.container, place) : newPage(place);
  const page = fillWindow(container);
  prepare();
  onRecreate(page, () => show_offers(offerParent, { container: page }));
  keepDrawn(page, update);
  finalize();
}

function update(page: JQuery): void {
  const { parent } = placeOf(page);
  const ids = offersOf(loc)
    .filter(([, offer]) => isListed(offer) && sameId(offer.parent_id || 0, parent) && isShown(offer))
    .map(([id]) => id);
  const elements = keepElements(page, 'offers', ids, (id) => getOffer(id, page));
  for (const element of elements.values()) element?.classList.remove('animated');
  arrange(page, [elements]);
  tellIfEmpty(page);
}
