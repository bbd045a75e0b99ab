import { asButton } from '../../../library/ui/elements/as-button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import type { Unset } from '../../../pure/nothing';

/** Stands in an empty list and invites to add the first entry. */
export function noResults(
  onClick?: ((event: JQuery.TriggeredEvent) => void) | Unset,
  maxWidth?: string | Unset,
): JQuery {
  const picture = icon('kesto-icon kesto-icon-add-2 kesto-icon-bigger', { style: 'background-color: var(--edge)' });
  const place = asButton(div('kesto-block text-center pointer', picture, { 'aria-label': label('add') }));
  place.css({ maxWidth: maxWidth || '300px', margin: '40px auto 0' });
  return onClick ? place.on('click', onClick) : place;
}
