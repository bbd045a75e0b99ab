import { icon } from '../../ui/elements/icon';
import { part } from '../../ui/elements/part';
import { boundImage } from '../renderer/bound-image';
import { columns } from '../renderer/columns';
import { onTap } from '../renderer/on-tap';

const column = columns.getColumnName;

function getPicture(_id: unknown, offer: JQuery): JQuery {
  const image = boundImage(`getPicture(${column('cart_pic')})`);
  return offer.append(part('div', 'cart_pic', onTap('cart_pic'), image));
}

export const offerTemplates = {
  _all: { getPicture },

  offers(id: unknown, offer: JQuery): JQuery {
    const name = part('div', 'cart_name', { ':html': `locale(${column('cart_name')})` });
    return getPicture(id, offer).append(part('div', 'text_container', {}, [name, icon(vrel.icons.next)]));
  },
};
