import type { OfferRow } from '../../../types/content';
import { btn } from '../../ui/elements/button';
import { modal } from '../../ui/modal';
import { showDetails } from '../details/details';

/**
 * Shows what the owner says of an offer; what `isRequired` is left only by going on. The loader appears before the work
 * begins, so that the tap is answered at once.
 */
export function showOfferInfo({ cart_name, cart_desc, cart_pic }: OfferRow, isRequired = false): void {
  loader.start();
  setTimeout(() => {
    const details = { name: cart_name, description: cart_desc, pictureId: cart_pic };
    const close = btn('button-dark', label(isRequired ? 'continue' : 'close'), () => modal.close(dialog, true));
    const dialog = showDetails(details, !isRequired, [close], { no_cancel_button: true, no_fullscreen: true });
    loader.stop();
  }, 100);
}
