import { btn } from '../../../../library/ui/elements/button';
import { alert } from '../../../../library/ui/elements/display/alert';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { type Modal, modal } from '../../../../library/ui/modal';
import { openDialogs } from '../../../../library/ui/modal/stack';
import { escapeHtml } from '../../../../pure/escape-html';
import { isUnset } from '../../../../pure/nothing';
import { userInfoOf } from '../../../../pure/rows/order';
import type { OrderRow } from '../../../../types/orders';
import { rerender } from '../rerender';
import { send } from './send';

/** What a customer can be known by, from the hardest to change to the easiest. */
const BLOCK_TYPES = ['email', 'DEVICE_ORIGIN', 'phoneNumber'];

/** Shows who sent an order, and lets those who may keep that person from ordering again. */
export function orderHelp(order: OrderRow): void {
  const info = userInfoOf(order);
  const mayBlock = vrel.platforms.station.helpers.getPermission('perm_allowBlock');
  const types = mayBlock ? BLOCK_TYPES.filter((type) => !isUnset(info[type])) : [];
  const actions = div('col-md-6 col-xs-12 kesto-station-block-actions');

  const offer = (): void => {
    const buttonOf = (type: string) =>
      btn('button-blue', `${icon('kesto-icon kesto-icon-bolt')} ${label(`block_${type}`)}`, () => confirm(type));
    actions.empty().append(types.map(buttonOf));
  };
  const confirm = (type: string): void => {
    const back = btn('back-button', `${icon(icons.back)} ${label('back')}`, offer);
    actions.empty().append(
      back,
      alert('alert-danger', label(`block_${type}_info`)),
      btn('button-red', `${label('confirm')} ${icon(icons.confirm)}`, () => block(order, type, dialog)),
    );
    back.trigger('focus');
  };

  offer();
  const customer = div('col-md-6 col-xs-12', vrel.rules.display(order));
  const content = div('station-requests-expand-container clearfix', [customer, actions]);
  const dialog = modal.new(escapeHtml(info.displayName), content, true, [], null, { width: 1024 });
}

function block({ USER_INFO, id_order_group }: OrderRow, type: string, dialog: Modal): void {
  loader.start();
  send({
    target: 'AppUser/Station/Block',
    fields: { info: USER_INFO, orderGroupId: id_order_group, type },
    lost: 'station_block_lost',
    answered() {
      loader.stop();
      // Whoever has closed it meanwhile may be writing in another one.
      if (openDialogs().is(dialog)) modal.closeAll();
      rerender();
    },
  });
}
