import { attr } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { part } from '../../ui/elements/part';
import { icons } from '../../ui/icons/icons';
import { boundImage } from '../renderer/bound-image';
import type { Drawing } from '../renderer/drawing';
import { onTap } from '../renderer/on-tap';
import { addBlock, entriesOf, entryOf } from '../renderer/template';

function getPicture(offer: JQuery, { args, column }: Drawing): JQuery {
  const image = boundImage(`getPicture(${column('cart_pic')})`);
  return offer.append(part('div', 'cart_pic', onTap(args, 'cart_pic'), image));
}

function tile(offer: JQuery, drawing: Drawing): JQuery {
  const { column } = drawing;
  const name = part('div', 'cart_name', { ':html': `locale(${column('cart_name')})` });
  attr(offer, { 'v-bind:class': `{ 'without-picture': !getPicture(${column('cart_pic')}) }` });
  addBlock('offers', 'getPicture', offer, drawing);
  return offer.append(part('div', 'text_container', {}, [name, icon(icons.next)]));
}

export const offerTemplates = { _all: entriesOf({ getPicture }), offers: entryOf(tile) };
