import { templates } from '../../../../library/hooks/templates';
import { comments } from '../../../../library/ordering/comments';
import { badge } from '../../../../library/ui/elements/display/badge';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import { hashCode } from '../../../../pure/hash-code';
import { commentsIn, isLine } from '../../../../pure/rows/order';
import type { OrderRow } from '../../../../types/orders';
import { nameOfWhat } from '../../../ui/name-of-what';
import { assignment } from '../assignment';
import { isCancelled } from '../cancelled';
import { orderedArticle, orderedName } from '../ordered-article';
import { lineButtons, statusControl } from './controls';
import type { Drawing, Rows } from './drawing';
import { money } from './money';

const AMOUNT = 'col-md-1 col-xs-1';

export function headingRow(drawing: Drawing): JQuery {
  const currency = escapeHtml(kesto_get_currency());
  return div('kesto-block kesto-station-order-head kesto-qable-head show-mobile', [
    div(AMOUNT),
    div(nameCell(drawing), label('description', null, true)),
    div(priceCell(drawing), `${label('price_in', null, true)} ${currency}`),
    div(priceCell(drawing), `${label('Total', null, true)} ${currency}`),
  ]);
}

const nameCell = ({ hasPrices }: Drawing): string => (hasPrices ? 'col-md-5 col-xs-5' : 'col-md-11 col-xs-11');
const priceCell = ({ hasPrices }: Drawing): string => `col-md-2 col-xs-3 text-right${hasPrices ? '' : ' displayNone'}`;

/** Rows that are alike in all that shows, the additions of plug-ins included, become one line with a count. */
export function addLines(drawing: Drawing, container: JQuery, rows: Rows): void {
  const drawn = new Map<string, JQuery>();
  for (const [id, order] of Object.entries(rows)) {
    if (!isLine(order)) continue;
    const isMine = !drawing.isStation || assignment.isOrderAssignedToMe(order);
    if (isMine) drawing.assigned[id] = order;

    const line = drawLine(drawing, id, order, isMine);
    const look = `${order.order_status} ${isMine} ${line.html()}`;
    const twin = drawn.get(look);
    if (twin) countOneMore(twin);
    else drawn.set(look, line.attr('data-hash', hashCode(look)).appendTo(container));
  }
}

function drawLine(drawing: Drawing, id: string, order: OrderRow, isMine: boolean): JQuery {
  const price = order.save_menu_price;
  const control = drawing.hasStatusControls ? statusControl(drawing, id, order) : lineButtons(drawing, order);
  const main = div('kesto-block kesto-station-order-row-main', [
    div(`${AMOUNT} main-amount`, '1x'),
    div(nameCell(drawing), newElement('strong', orderedName(order, drawing.options.onEmptyArticleName))),
    div(priceCell(drawing), isNumber(price) && money(price), { 'data-single-price': price }),
    div(`${priceCell(drawing)} total-col${isCancelled(order) ? ' text-line-through' : ''}`),
    div('col-md-2 col-xs-3 kesto-station-order-row-status', control),
  ]);
  nameButtons(main);
  const plain = div(`kesto-station-order-row${isCancelled(order) ? ' is-cancelled' : ''}`, main, {
    'data-amount': 1,
    'data-status': order.order_status,
  });
  if (!isMine) lock(plain);

  const flags = div('kesto-station-order-flags', [wishedTime(order), commentsOf(order)]);
  const line = $(templates.kesto_call_templates('station', 'requests', plain, { order, clean: true, flags }));
  const cells = [div('col-md-1 col-xs-none'), div('col-md-11 col-xs-12', flags)];
  return line.append(div('kesto-block kesto-station-order-flags-row', cells));
}

function nameButtons(main: JQuery): void {
  const dish = main.find('strong').text();
  for (const button of main.find('.kesto-btn')) nameOfWhat(button, dish);
}

/** The style sheet keeps pointers off the line. Keys would still reach its controls, and those of plug-ins. */
function lock(line: JQuery): void {
  line.attr({ 'data-station-disabled': 1, 'data-station-disabled-flag': label('assigned_to_other_station') });
  const swallow = (event: Event): void => {
    event.preventDefault();
    event.stopPropagation();
  };
  line[0].addEventListener('click', swallow, true);
}

function wishedTime(order: OrderRow): JQuery | false {
  const wished = Number(order.order_value2);
  if (wished) return badge('button-dark', [icon('ion-clock'), ` ${time.output.date_and_time(wished, true, true)}`]);
  return (
    isOn(orderedArticle(order).article_allow_date) &&
    badge('button-red', [icon('ion-alert-circled'), ` ${label('now')}`])
  );
}

function commentsOf({ order_comment }: OrderRow): JQuery | false {
  if (!commentsIn(order_comment).length) return false;
  return div('bg-f8 b-radius-5 w-100 comment-container', comments.getComment(order_comment));
}

function countOneMore(element: JQuery): void {
  const line = element.find('[data-amount]').addBack('[data-amount]').first(); // a plug-in may have framed it
  const amount = Number(line.attr('data-amount')) + 1;
  line.attr('data-amount', amount).find('.main-amount').text(`${amount}x`);
}
