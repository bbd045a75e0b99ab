import { btn } from '../../../library/ui/elements/button';
import { type Content, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import type { Unset } from '../../../pure/nothing';
import type { Id } from '../../../types/content';
import { nameOfWhat } from '../../ui/name-of-what';
import { brandPicture } from './brand';

interface SavedCard {
  ID: Id;
  pmethod_brand?: string | null;
}

/** Adds a row for each saved card. Of its number the platform tells nothing. */
export function displayCreditCards(
  cards: SavedCard[] | Unset,
  container: JQuery,
  onSelect: (id: Id) => void,
  onAddNew?: (() => void) | Unset,
  opts?: { button_title?: Content; button_class?: string } | Unset,
): void {
  const { button_title, button_class } = opts || {};
  const title = button_title || `${label('select')} ${icon(icons.next)}`;
  for (const { ID, pmethod_brand } of Object.values(cards || [])) {
    const button = btn(button_class || 'alert-kesto-2', title, () => onSelect(ID));
    nameOfWhat(button[0], pmethod_brand || '');
    div('kesto-payment-cc', [
      div('kesto-payment-cc-img', brandPicture(pmethod_brand || '')),
      div('kesto-payment-cc-txt', '.......', { 'aria-hidden': true }),
      div('kesto-payment-cc-btn', button),
    ]).appendTo(container);
  }
  if (!onAddNew) return;
  const words = `${icon(globalThis.icon.plus_circle)} ${label('new_creditcard')}`;
  container.append(btn('button-green kesto-btn-fat kesto-btn-100 m-top-40', words, () => onAddNew()));
}
