import { mustBeRead } from '../../../pure/rows/offer';
import type { Id, OfferRow } from '../../../types/content';
import { temp_data } from '../state';

/** Shows what the guest must know of an offer, when it is opened for the first time. */
export function showDescriptionOnce(offerId: Id, offer: OfferRow): void {
  const { cart_desc, cart_name, cart_pic } = offer;
  const { viewedDescriptions } = temp_data.content;
  if (!mustBeRead(offer) || viewedDescriptions[offerId]) return;
  viewedDescriptions[offerId] = true;
  const text = locale(cart_desc);
  if (!text) return;

  loader.start();
  setTimeout(() => {
    const { ele, modal, play } = vrel;
    const content = ele.div('kesto-details', [
      play.methods._all.hasPicture(cart_pic) && ele.img(picture.get(cart_pic) ?? ''),
      ele.div('', text),
    ]);
    const close = ele.btn('button-dark', label('continue'), () => modal.close(dialog, true));
    const dialog = modal.new(locale(cart_name), content, false, [close]);
    loader.stop();
  }, 100);
}
