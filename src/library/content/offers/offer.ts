import { own } from '../../../pure/own';
import { isListed } from '../../../pure/rows/offer';
import type { Id, OfferRow } from '../../../types/content';
import { attr } from '../../ui/elements/element';
import { begin, type PlayArgs } from '../renderer/args';
import { columns } from '../renderer/columns';
import { comeAlive } from '../renderer/come-alive';
import { answerTaps, root } from '../renderer/root';
import { steps } from '../renderer/steps';

/** Draws the tile of an offer. A kind without a template of its own looks like all others. */
export function drawOffer(id: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery {
  const args = begin(given);
  const data: OfferRow = steps.prepare('offers', id);
  const { cart_type } = data;
  const key = isListed(data) ? 'offers' : cart_type;
  const { offers } = vrel.play.templates;
  const template = own(offers as Record<string, any>, key) ?? offers.offers;

  const tile = answerTaps(root('offers', id, args), args, columns.getColumnName('id_menu_cart'));
  attr(tile, { 'v-bind:data-disabled': columns.getColumnName('disabled') });
  const element = attr(template(id, steps.apply_args(tile, args), args), {
    'designer-group': key,
    'data-offer-type': cart_type,
  });
  return comeAlive(element, container, args, { type: 'offers', key, id, data });
}
