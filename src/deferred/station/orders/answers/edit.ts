import { div } from '../../../../library/ui/elements/element';
import { modal } from '../../../../library/ui/modal';
import type { Unset } from '../../../../pure/nothing';
import { getStatus, type OrderStatus } from '../../../../pure/rows/order-status';
import type { OrderRow } from '../../../../types/orders';
import { showOrder } from '../view';
import type { LineButton, Rows } from '../view/drawing';
import { changeOrder } from './change-order';

/** A dialog in which single rows of an order are cancelled and restored. */
export function editOrder(orders: Rows, onChange?: (() => void) | Unset): void {
  const setTo =
    (status: OrderStatus): LineButton['click'] =>
    (order, redraw) =>
      changeOrder(order, status, { oldStatus: order.order_status }, () => {
        redraw();
        if (onChange) onChange();
      });
  const buttons = [
    {
      title: 'storno',
      class: 'button-red',
      condition: (order: OrderRow) => !canBeRestored(order),
      click: setTo('deleted'),
    },
    { title: 'restore', class: 'button-orange', condition: canBeRestored, click: setTo('sent') },
  ];
  const content = div('kesto-block');
  showOrder(orders, content, { lineButtons: buttons, no_rules: true, no_buttons: true, articleSize: 12 });
  modal.new(label('edit'), content, true, [], null, { width: 1024, cancel_btn_text: label('close') });
}

/** Cancelled, or rejected: that is what a row without a status is. */
const canBeRestored = ({ order_status: status }: OrderRow): boolean => !status || getStatus(status).press === 'restore';
