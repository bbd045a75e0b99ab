import { listOf } from '../../../pure/rows/row';
import type { OfferRow } from '../../../types/content';

/** The offers that a view names, in its order, as far as they are there. */
export function offersOf(view: Record<string, any>): [id: string, offer: OfferRow][] {
  return listOf(view.id_menu_carts).flatMap((id) => {
    const offer = kesto_get_localCache('offers', id);
    return offer ? [[id, offer]] : [];
  });
}
