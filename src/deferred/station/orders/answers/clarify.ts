import type { Unset } from '../../../../pure/nothing';
import type { OrderRow } from '../../../../types/orders';
import { buttons } from '../../../ui/dialogs/choices';
import { changeOrder } from './change-order';
import { askForComment } from './comment';

/** Asks whether a row is to be cancelled or taken up, and then for a word to the guest. */
export function clarifyOrder(order: OrderRow, callback?: (() => void) | Unset): void {
  const choose = (status: string, colour: string, title: string) => () => {
    const confirmed = (comment: string, inform: number): void =>
      changeOrder(order, status, { comment, informs: !!inform }, () => callback && callback());
    askForComment(confirmed, colour, '', label(title));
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
  buttons(label('please_choose'), choices, true, [], true, { cancel_btn_text: label('close'), no_fullscreen: true });
}
