import { own } from '../../../pure/own';
import { isListed } from '../../../pure/rows/offer';
import type { Id } from '../../../types/content';
import { attr } from '../../ui/elements/element';
import { begin, type PlayArgs } from '../renderer/args';
import { comeAlive } from '../renderer/come-alive';
import { announceDrawing } from '../renderer/drawing';
import { answerTaps, root } from '../renderer/root';
import { steps } from '../renderer/steps';
import { fill } from '../renderer/template';

/** Draws the tile of an offer. A kind without a template of its own looks like all others. */
export function drawOffer(id: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery {
  const args = begin(given);
  const drawing = announceDrawing('offers', id, args);
  const { row: data, column } = drawing;
  const { cart_type } = data;
  const key = isListed(data) ? 'offers' : cart_type;
  const { offers } = vrel.play.templates;
  const template = own(offers as Record<string, any>, key) ?? offers.offers;

  const tile = answerTaps(root('offers', id, args), args, column('id_menu_cart'));
  attr(tile, { 'v-bind:data-disabled': column('disabled') });
  const element = attr(fill(template, steps.apply_args(tile, args), drawing), {
    'designer-group': key,
    'data-offer-type': cart_type,
  });
  return comeAlive(element, container, args, { type: 'offers', key, id, data });
}
