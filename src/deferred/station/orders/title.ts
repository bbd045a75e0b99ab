import { escapeHtml } from '../../../pure/escape-html';
import { hashCode } from '../../../pure/hash-code';
import { parseJson } from '../../../pure/json';
import { isUnset, type Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Id } from '../../../types/content';
import type { OrderRow } from '../../../types/orders';

type Order = Partial<OrderRow>;

/** Who ordered, as markup: of the given row, else of the one that came with the content. */
export function getOrderTitle(id_order: Id | Unset, given?: Order | Unset): string {
  const order: Order = given || own<any>(globalThis.orders, id_order || '') || {};
  const corrected = order.order_value === 'auth' && correctedCheckIn(order);
  if (corrected) return inRoom(corrected.room_number, corrected.guest_name);
  if (!isUnset(order.seat)) return inRoom(order.seat, order.USERNAME);
  return isUnset(order.USERNAME) ? label('visitor') : named(order.USERNAME);
}

/** Staff may have put right what a guest typed; the module `requests` remembers that. */
function correctedCheckIn({ USER_INFO }: Order): Record<string, unknown> | undefined {
  const changes = vrel.platforms.station.modules.requests?.temp_data?.no_checkin_qrcode?.last_changed_user_info;
  return parseJson(changes?.[hashCode(USER_INFO)]?.new).RULEDATA?.no_checkin_qrcode;
}

const inRoom = (room: unknown, name: unknown): string => `${label('room_no')} ${escapeHtml(room)}${named(name)}`;

const named = (name: unknown): string => ` <span>${escapeHtml(name)}</span>`;
