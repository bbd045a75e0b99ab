import { getText } from '../../../../library/core/get-text';
import { btn } from '../../../../library/ui/elements/button';
import { div, newElement } from '../../../../library/ui/elements/element';
import { eachListed } from '../../../../pure/each-listed';
import { isOn } from '../../../../pure/flag';
import { getStatus } from '../../../../pure/rows/order-status';
import type { OrderRow } from '../../../../types/orders';
import { changeOrder } from '../answers/change-order';
import { clarifyOrder } from '../answers/clarify';
import type { Drawing } from './drawing';

/** What a press does, with the classes for which plug-ins look. */
const PRESSES = {
  clarify: ['button-green', 'click_to_cancel'],
  reset: ['button-stripe', 'pending'],
  restore: ['button-red', 'click_to_restore'],
};

/** Says the row's status, and is a button where staff can change it. */
export function statusControl({ rerender }: Drawing, id: string, order: OrderRow): JQuery {
  const status = order.order_status ?? null;
  const word = label(`order_status_${status}`, null, true);
  const { colour, icon, press, stage } = getStatus(status);
  const look = `kesto-station-status ${icon}`;
  const attributes = { 'data-status': status, 'data-colour': colour };
  if (!press) return newElement('span', word, look, attributes);

  const [colourClass, hint] = PRESSES[press];
  const click = (): void => {
    const alike = Number(button.closest('[data-amount]').attr('data-amount'));
    if (press === 'clarify') clarifyOrder(order, rerender, alike);
    else changeOrder(order, 'sent', { id, oldStatus: press === 'restore' ? status : undefined }, rerender);
  };
  const button = btn(`${stage === 'done' ? 'button-new-green' : colourClass} createInsert ${look}`, word, click, {
    ...attributes,
    title: label(hint),
  });
  return button;
}

export function lineButtons({ lineButtons: entries, rerender }: Drawing, order: OrderRow): JQuery | false {
  if (!entries) return false;
  const buttons = eachListed(entries, "a line's buttons", (entry) => {
    if (entry.condition && !isOn(entry.condition(order))) return undefined;
    const classes = `button-small fright ${entry.class || ''}`;
    return btn(classes, getText(entry.title, true), () => entry.click(order, rerender));
  });
  return div('kesto-block', buttons);
}
