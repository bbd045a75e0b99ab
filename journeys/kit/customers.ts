import demo from '../../platform/demo/harbour-kitchen/customers.json';
import '../../platform/plugins/crm/crm.js';
import '../../platform/plugins/order_rules/order_rules.js';
import { HOSTILE } from '../support/hostile-customer';

const [mira] = Object.entries<Record<string, any>>(demo);

/** Who ordered, as the station shows it: Mira, a guest of the house, and somebody whose every word is an attack. */
export function customers(): JQuery[] {
  const order = ([fb_uid, { profile, origin }]: typeof mira, RULEDATA: object) => ({
    COUNTRY: profile.country,
    USER_INFO: JSON.stringify({ fb_uid, ...profile, ...origin, RULEDATA }),
  });
  const orders = [
    order(mira, { table: { no: '12' }, pay_on_site: true }),
    { USERNAME: 'Ana Rossi', seat: '12', PLAYER_ID: 'a1', USER_INFO: '{"RULEDATA":{"room_bill":true}}' },
    order(['uEve', HOSTILE], { table: { no: '<b>1</b>' }, contact: { name: '<img src=x onerror="window.hit=1">' } }),
  ];
  const help = (): void => void vrel.toast.new(label('help'));
  return orders.map((row) => vrel.rules.display(row, help).css({ flex: '1 1 260px', minWidth: 0, alignSelf: 'start' }));
}
