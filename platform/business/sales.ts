import { asText } from '../../src/pure/as-text';
import { isOn } from '../../src/pure/flag';
import { isCancelled, isLine, isSettled, userInfoOf } from '../../src/pure/rows/order';
import { getStatus } from '../../src/pure/rows/order-status';
import { sameId } from '../../src/pure/same-id';
import type { App } from './apps';
import type { Row } from './content';
import type { OrderGroup } from './orders';
import { addRow, changeCells } from './records';

const TABLE = { en: 'Table', de: 'Tisch', es: 'Mesa', fr: 'Table', it: 'Tavolo' };
const ROOM = { en: 'Room', de: 'Zimmer', es: 'Habitación', fr: 'Chambre', it: 'Camera' };

/** Stands for the line of a tip, which is no row of the order. */
const TIP = 'tip';

/** Each line of a new order is a sale, and so is its tip, in a business that keeps such a table. */
export function bookSales({ app, rows }: OrderGroup): void {
  if (!app.tables.sales) return;
  const lines = rows.filter(isLine);
  const tip: Row = { ...lines[0], id_order: TIP, save_menu_price: lines[0]?.order_tip, order_readable_name: 'Tip' };
  for (const row of tip.save_menu_price ? [...lines, tip] : lines)
    addRow(app, 'sales', {
      id_order: row.id_order,
      id_order_group: row.id_order_group,
      order_number: row.order_number,
      customer: whoAndWhere(row),
      id_guest: '',
      invoice_date: '',
      status: statusOf(row),
      amount: Number(row.save_menu_price),
      paid: 0,
      note: row.order_readable_name,
    });
}

/** Some guests have no name, and others the same: staff find a bill by its table or room too. */
function whoAndWhere(row: Row): string {
  const { contact, table } = userInfoOf(row).RULEDATA ?? {};
  const name = asText(row.USERNAME || contact?.name || '');
  const number = asText(table?.no || row.seat || contact?.room_number || '');
  if (!number) return name;
  const texts = Object.entries(table?.no ? TABLE : ROOM).map(([language, word]) => {
    return [language, [name, `${word} ${number}`].filter(Boolean).join(', ')];
  });
  return JSON.stringify(Object.fromEntries(texts));
}

/** Only the status follows the order: staff may have ticked "paid" or changed the note. */
export function followOrder({ app, id_order_group, rows }: OrderGroup): void {
  // A tip is due as long as any line is.
  const tipped = rows.find((row) => isLine(row) && statusOf(row) !== 'storno') ?? rows[0];
  for (const sale of salesOf(app, id_order_group)) {
    const row = sale.id_order === TIP ? tipped : rows.find(({ id_order }) => sameId(id_order, sale.id_order));
    if (row) changeCells(app.tables.sales, sale.id, { status: statusOf(row) });
  }
}

export function markPaid({ app, id_order_group }: OrderGroup): void {
  for (const { id } of dueSales(app, id_order_group)) changeCells(app.tables.sales, id, { paid: 1 });
}

/** What staff have ticked as paid, once nothing else is due. Older sales are about no line, and say nothing of the order. */
export function paidAtTill({ app, id_order_group }: OrderGroup): number | undefined {
  const sales = salesOf(app, id_order_group).filter(({ id_order }) => id_order);
  const paid = sales.filter((sale) => isOn(sale.paid));
  const isOpen = sales.some(({ status, paid }) => status !== 'storno' && !isOn(paid));
  return isOpen || !paid.length ? undefined : paid.reduce((sum, { amount }) => sum + Number(amount), 0);
}

/** Nobody pays for what was cancelled before. */
const dueSales = (app: App, groupId: unknown): Row[] =>
  salesOf(app, groupId).filter(({ status }) => status !== 'storno');

/** Older sales have no line to follow. Returns whether the group has any. */
export function settleOlderSales(app: App, groupId: unknown, order_status: string | null): boolean {
  const older = salesOf(app, groupId).filter((sale) => !sale.id_order);
  for (const { id, status } of older)
    if (status !== 'storno') changeCells(app.tables.sales, id, { status: statusOf({ order_status }) });
  return older.length > 0;
}

const salesOf = ({ tables }: App, groupId: unknown): Row[] =>
  Object.values<Row>(tables.sales?.rows ?? {}).filter((sale) => sameId(sale.id_order_group, groupId));

/** A row without a status was rejected. */
function statusOf(row: Row): string {
  if (isCancelled(row) || !row.order_status) return 'storno';
  if (isSettled(row)) return 'finished';
  return getStatus(row.order_status).stage === 'waiting' ? 'new' : 'running';
}
