import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import { temp_data } from '../state';

/** Shows what the guest must know of an offer, when it is opened for the first time. */
export function showDescriptionOnce(offerId: Id): void {
  const { cart_desc, cart_name, cart_pic, desc_required } = localCache.offers[offerId];
  const { viewedDescriptions } = temp_data.content;
  if (!sameId(desc_required, 1) || viewedDescriptions[offerId]) return;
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
