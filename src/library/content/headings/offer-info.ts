import type { OfferRow } from '../../../types/content';

/** Shows what the owner says of an offer. The loader appears before the work begins, so that the tap is answered at once. */
export function showOfferInfo(this: OfferRow): void {
  const { cart_name, cart_desc, cart_pic } = this;
  loader.start();
  setTimeout(() => {
    const { btn, div, img } = vrel.ele;
    const { hasPicture } = vrel.play.methods._all;
    const content = div('block w-100 fleft');
    if (hasPicture(cart_pic)) content.append(img(picture.get(cart_pic) ?? '', '', '100%'), div('p-20 w-100'));
    content.append(locale(cart_desc));
    const close = btn('button-dark', label('close'), () => vrel.modal.close(dialog));
    const dialog = vrel.modal.new(locale(cart_name), content, true, [close], null, { no_cancel_button: true });
    loader.stop();
  }, 100);
}
