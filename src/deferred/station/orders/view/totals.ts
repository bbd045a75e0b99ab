import { div, newElement } from '../../../../library/ui/elements/element';
import { isCancelled } from '../cancelled';
import { amountOrZero, money } from './money';

/** The parts of a line that may have a price: its own, and those that plug-ins have added. */
const PARTS = '.kesto-station-order-row-main, .kesto-station-order-row.pluginized, .kesto-receipt-suborder';

/** Adds up what stands in the container, since plug-ins name their prices only there. */
export function addTotals(container: JQuery): void {
  const lines = container.find('[data-amount]').get().map(addUpLine);
  const others = container.find('[data-price]').get();
  const total = sum([...lines, ...others.map(({ dataset }) => amountOrZero(dataset.price))]);
  const cells = [
    div('col-md-6 col-xs-2'),
    div('col-md-2 col-xs-7', newElement('strong', label('total', null, true))),
    div('col-md-2 col-xs-3 text-right', newElement('strong', money(total)), {
      'data-ordergroup-total': format.round(total, 2),
    }),
  ];
  container.append(div('kesto-station-order-row total', cells));
}

function addUpLine(element: HTMLElement): number {
  const line = $(element);
  const { amount, status } = element.dataset;
  const count = isCancelled({ order_status: status }) ? 0 : amountOrZero(amount);
  const parts = line.find(PARTS).get();
  const totals = parts.map((part) => {
    const price = amountOrZero($(part).find('[data-single-price]').attr('data-single-price'));
    if (price)
      $(part)
        .find('.total-col')
        .html(money(count * price));
    return count * price;
  });

  const cells = [
    div('col-md-8 col-xs-9'),
    div('col-md-2 col-xs-3 text-right', newElement('strong', money(sum(totals)))),
  ];
  // Below a single price it would only say that once more.
  const lineTotal = div(`kesto-station-order-row pluginized line-total${parts.length > 1 ? '' : ' hidden'}`, cells);
  const last = line.find('.kesto-station-order-row').last();
  if (last.length) last.after(lineTotal);
  else line.append(lineTotal);
  return sum(totals);
}

const sum = (amounts: number[]): number => amounts.reduce((total, amount) => total + amount, 0);
