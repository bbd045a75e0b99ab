import { mustBeRead } from '../../../pure/rows/offer';
import type { Id, OfferRow } from '../../../types/content';
import { showOfferInfo } from '../../content/headings/offer-info';
import { temp_data } from '../state';

/** Shows what the guest must know of an offer, when it is opened for the first time. */
export function showDescriptionOnce(offerId: Id, offer: OfferRow): void {
  const { viewedDescriptions } = temp_data.content;
  if (!mustBeRead(offer) || viewedDescriptions[offerId]) return;
  viewedDescriptions[offerId] = true;
  if (locale(offer.cart_desc)) showOfferInfo(offer, true);
}
