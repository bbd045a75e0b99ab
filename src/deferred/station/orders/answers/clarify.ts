import { div } from '../../../../library/ui/elements/element';
import type { Unset } from '../../../../pure/nothing';
import type { OrderStatus } from '../../../../pure/rows/order-status';
import type { OrderRow } from '../../../../types/orders';
import { buttons } from '../../../ui/dialogs/choices';
import { orderedName } from '../ordered-article';
import { changeOrder } from './change-order';
import { askForComment } from './comment';

/**
 * Asks whether a row is to be cancelled or taken up, and then for a word to the guest. Where several that are alike share
 * a line, both dialogs say that only one of them is meant.
 */
export function clarifyOrder(order: OrderRow, callback?: (() => void) | Unset, alike = 1): void {
  const amount = alike > 1 ? ` · ${label('station_one_of', null, false, { '%n%': alike })}` : '';
  const dish = (): JQuery => div('kesto-station-answered', `${orderedName(order)}${amount}`);
  const choose = (status: OrderStatus, colour: string, title: string) => () => {
    const confirmed = (comment: string, inform: number): void =>
      changeOrder(order, status, { comment, informs: !!inform }, () => callback && callback());
    askForComment(confirmed, colour, '', label(title), dish());
  };
  const choices = [
    {
      class: 'button-red',
      icon: 'kesto-icon kesto-icon-close',
      title: 'storno',
      text: 'station_storno_desc',
      click: choose('deleted', 'button-red', 'storno'),
    },
    {
      class: 'button-stripe kesto-station-take-up',
      icon: 'kesto-icon kesto-icon-pending',
      title: 'order_status_running',
      text: 'station_running_desc',
      click: choose('running', 'button-blue', 'order_status_running'),
    },
  ];
  const options = { content: dish(), cancel_btn_text: label('close'), no_fullscreen: true };
  buttons(label('please_choose'), choices, true, [], true, options);
}
