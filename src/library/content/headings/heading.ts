import type { Id } from '../../../types/content';
import { active } from '../../core/active';
import { attr } from '../../ui/elements/element';
import { begin, type PlayArgs } from '../renderer/args';
import { comeAlive } from '../renderer/come-alive';
import { announceDrawing } from '../renderer/drawing';
import { answerTaps, root } from '../renderer/root';
import { steps } from '../renderer/steps';
import { fill } from '../renderer/template';

/** Where each table keeps what a heading shows. */
const COLUMNS = {
  cats: { id: 'id_category', title: 'category_name', picture: 'category_pic', cart_desc: '' },
  offers: { id: 'id_menu_cart', title: 'cart_name', picture: 'cart_pic', cart_desc: 'cart_desc' },
};

/** Draws the head of a page: that of an offer, or that of one of its categories. */
export function drawHeading(
  table: 'cats' | 'offers',
  offerId: Id,
  categoryId: Id,
  container: JQuery | Element,
  given?: PlayArgs | null,
): JQuery {
  const args = begin(given, vrel.play.bindings.headings.headings?.MOBILE);
  const id = table === 'cats' ? categoryId : offerId;
  const drawing = announceDrawing(table, id, args);
  args.columns = COLUMNS[table];
  const head = answerTaps(root('headings', `${offerId}-${categoryId}`, args), args, drawing.column(args.columns.id));
  const element = attr(fill(vrel.play.templates.headings.headings, steps.apply_args(head, args), drawing), {
    'designer-group': 'headings',
    'v-bind:class': '{ displayNone: hasOnlyOneOffer(mySwiper, active) }',
  });
  args.data = { ...args.data, active, mySwiper: globalThis.mySwiper ?? null };
  return comeAlive(element, container, args, { type: 'headings', key: 'headings', id, data: drawing.row });
}
