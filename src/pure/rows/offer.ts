import type { OfferRow } from '../../types/content';
import { isOn } from '../flag';

type Offer = Partial<OfferRow>;

/** Holds categories and articles: a menu, or a place for reservations. */
export function isMenu({ cart_type }: Offer): boolean {
  return cart_type === 'default' || cart_type === 'reservation';
}

/** Holds other offers. */
export function isGroup({ cart_type }: Offer): boolean {
  return cart_type === 'group';
}

export function isSlide({ cart_type }: Offer): boolean {
  return cart_type === 'info';
}

/** Has a tile in the lists of offers. */
export function isListed(offer: Offer): boolean {
  return isMenu(offer) || isGroup(offer);
}

/** Lies in no group. */
export function isAtTop({ parent_id }: Offer): boolean {
  return Number(parent_id || 0) === 0;
}

/** Guests must see its description when they first open it. */
export function mustBeRead({ desc_required }: Offer): boolean {
  return isOn(desc_required);
}

/** What is ordered from a slide or from the side menu follows the order rules of the view's main offer. */
export function hasOwnRules(offer: Offer): boolean {
  return !isSlide(offer) && offer.cart_type !== 'sidebar';
}

/** `social_facebook` and `social_google` are the same rule with other settings, and so are those for guests. */
export function ruleName(key: string): string {
  return /social_|guest/.test(key) ? key.split('_')[0] : key;
}
