import { getText } from '../../../../library/core/get-text';
import { btn } from '../../../../library/ui/elements/button';
import { div, newElement } from '../../../../library/ui/elements/element';
import { eachListed } from '../../../../pure/each-listed';
import { isOn } from '../../../../pure/flag';
import { own } from '../../../../pure/own';
import { getStatus } from '../../../../pure/rows/order-status';
import type { OrderRow } from '../../../../types/orders';
import { changeOrder } from '../answers/change-order';
import { clarifyOrder } from '../answers/clarify';
import type { Drawing } from './drawing';

type Control = [classes: string, hint: string, does: 'clarify' | 'reset' | 'restore'];

/** What a press on a status does. Plug-ins look for these classes. */
const CONTROLS: Record<string, Control> = {
  sent: ['button-green', 'click_to_cancel', 'clarify'],
  new: ['button-green', 'click_to_cancel', 'clarify'],
  finished: ['button-new-green', 'click_to_cancel', 'clarify'],
  running: ['button-stripe', 'pending', 'reset'],
  storno: ['button-red', 'click_to_restore', 'restore'],
  deleted: ['button-red', 'click_to_restore', 'restore'],
};

/** Says the row's status, and is a button where staff can change it. */
export function statusControl({ rerender }: Drawing, id: string, order: OrderRow): JQuery {
  const status = order.order_status ?? null;
  const word = label(`order_status_${status}`, null, true);
  const { colour, icon } = getStatus(status);
  const look = `kesto-station-status ${icon}`;
  const attributes = { 'data-status': status, 'data-colour': colour };
  const control = own(CONTROLS, String(status));
  if (!control) return newElement('span', word, look, attributes);

  const [classes, hint, does] = control;
  const click = (): void => {
    const alike = Number(button.closest('[data-amount]').attr('data-amount'));
    if (does === 'clarify') clarifyOrder(order, rerender, alike);
    else changeOrder(order, 'sent', { id, oldStatus: does === 'restore' ? status : undefined }, rerender);
  };
  const button = btn(`${classes} createInsert ${look}`, word, click, { ...attributes, title: label(hint) });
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
