import { randomBytes } from 'node:crypto';
import { isOn } from '../../src/pure/flag';
import { now } from '../../src/pure/now';
import { isCancelled, isSettled } from '../../src/pure/rows/order';
import { sameId } from '../../src/pure/same-id';
import type { Row } from '../business/content';
import { block } from '../business/order-check';
import { announce, findGroup, isProcessed, type OrderGroup, setStatus, stationSignals } from '../business/orders';
import { settleOlderSales } from '../business/sales';
import { newStamp } from '../business/stamp';
import { Failure } from '../hosted/failure';
import type { Call } from '../server/call';
import { staffOf } from '../server/caller';
import type { Handler, Route } from '../server/route';

/** What stations do with orders. Only staff may, and only with the orders of their own app. */
export const stationRoutes: Route[] = [
  ['POST', 'CLOUD', 'api/Station/Orders/Get', getOrders],
  ['POST', 'CLOUD', 'api/Station/Orders/Status/SetMultiple', setRows],
  ['POST', 'CLOUD', 'api/Station/Orders/Status/Inform', inform],
  ['POST', 'CLOUD', 'api/Station/Orders/Status/CustomInform', informFreely],
  ['POST', 'CLOUD', 'api/Station/Orders/Status/Extensions/Set', changeRow(setExtension)],
  ['POST', 'CLOUD', 'api/Station/Orders/Comment/Set', changeRow(setComments)],
  ['POST', 'CLOUD', 'api/Station/OrderGroups/Status/Set', setGroup],
  ['POST', 'CLOUD', 'api/Station/Options/Set', setOption],
  ['POST', 'CLOUD', 'api/AppUser/Station/Block', blockCustomer],
  ['POST', 'CLOUD', 'api/kestoin/station/cloud/Access/Get', accessLink],
];

const isSet = ({ form }: Call, name: string): boolean => isOn(form.text(name));

function groupsOf(call: Call): OrderGroup[] {
  const { app } = staffOf(call);
  return call.state.orders.filter((group) => group.app === app);
}

/**
 * One group, or the list of all that are still to be done, or of those that are done. A thousand orders are megabytes:
 * who names the `version` of an earlier answer as `since` gets the ids of all groups, and only the rows of changed ones.
 */
function getOrders(call: Call): object {
  const id = call.form.text('sales_id');
  const isWanted = (group: OrderGroup) =>
    id ? sameId(group.id_order_group, id) : isProcessed(group) === isSet(call, 'finished');
  const since = call.form.text('since');
  const groups = groupsOf(call).filter(isWanted);
  const rows = groups
    .filter(({ changed }) => Number(changed) > Number(since))
    .flatMap((group) => group.rows)
    .filter((row) => isSet(call, 'stornos') || !isCancelled(row));
  const whole = since && { version: newStamp(), now: now(), groups: groups.map((group) => group.id_order_group) };
  return { result: { orders: Object.fromEntries(rows.map((row) => [row.id_order, row])), ...whole } };
}

function setRows(call: Call): object {
  const { form, state } = call;
  const ids = new Set(form.list('ids').map(String));
  const status = statusOf(call, 'newStatus');
  const rows = groupsOf(call)
    .flatMap((group) => group.rows)
    .filter((row) => ids.has(String(row.id_order)))
    .filter((row) => !isSet(call, 'preventSameStatus') || row.order_status !== status);
  setStatus(
    state,
    rows.map((row) => row.id_order),
    status,
  );
  return { result: true };
}

/** A form has no null, which is the status of a rejected order. */
const statusOf = ({ form }: Call, name: string): string | null => form.text(name) || null;

function inform(call: Call): void {
  const { state, form } = call;
  const group = findGroup(state, staffOf(call).app, form.text('id'));
  const { id_order_group, order_number, customer, rows } = group;
  const status = form.text('informType');
  const text = [`Order ${order_number}: ${status}`, form.text('informText')].filter(Boolean).join('\n');
  if (isSet(call, 'informIfAllFinished')) {
    // Each of two stations that finish at the same moment asks for it.
    if (!isProcessed({ rows }) || group.lastWord === text) return;
    group.lastWord = text;
  }
  state.notices.push({ time: Date.now(), id_order_group, customer, status, text });
  // The open page of the guest tells it too. How an order ends, it sees by itself.
  if (!form.text('informText') || isSettled({ order_status: status })) return;
  for (const row of rows) row.order_told = [...(row.order_told ?? []), form.text('informText')];
  announce(state, group);
}

function informFreely(call: Call): void {
  const { state, form } = call;
  staffOf(call);
  const [title, text, data] = [form.record('title'), form.record('text'), form.record('data')];
  state.notices.push({ time: Date.now(), customer: form.text('fb_uid'), title, text, data });
}

function changeRow(change: (row: Row, call: Call) => void): Handler {
  return (call) => {
    const isIt = (row: Row) => sameId(row.id_order, call.form.text('id'));
    const group = groupsOf(call).find(({ rows }) => rows.some(isIt));
    const row = group?.rows.find(isIt);
    if (!group || !row) throw new Failure(404, 'Unknown order');
    change(row, call);
    announce(call.state, group);
  };
}

/** The status of a part of the row, such as an ingredient that is prepared elsewhere. */
function setExtension(row: Row, { form }: Call): void {
  const extensions = JSON.parse(row.extensions ?? '{}');
  row.extensions = JSON.stringify({ ...extensions, [form.text('name')]: form.text('status') });
}

function setComments(row: Row, { form }: Call): void {
  row.order_comment = JSON.stringify(form.list('comment'));
}

function setGroup(call: Call): object {
  const { app, person } = staffOf(call);
  const [id, status] = [call.form.text('id'), statusOf(call, 'status')];
  const isKept = groupsOf(call).some((group) => sameId(group.id_order_group, id));
  if (settleOlderSales(app, id, status) && !isKept) {
    call.state.hosted.database.update(stationSignals(app));
    return { result: true };
  }
  const group = findGroup(call.state, app, id);
  const open = group.rows.filter((row) => !isCancelled(row));
  for (const row of group.rows) row.id_station = person.station;
  if (isSet(call, 'updateOrders'))
    setStatus(
      call.state,
      open.map((row) => row.id_order),
      status,
    );
  group.status = status;
  announce(call.state, group);
  return { result: true };
}

function setOption(call: Call): void {
  const { app } = staffOf(call);
  app.station_opts = { ...app.station_opts, [call.form.text('key')]: call.form.fields.val };
}

function blockCustomer(call: Call): void {
  const { app } = staffOf(call, 'perm_allowBlock');
  if (!block(app, call.form.record('info'), call.form.text('type')))
    throw new Failure(400, 'The order doesn’t say whom to block');
}

/** Opens this station elsewhere, without a password. */
function accessLink(call: Call): object {
  const { app, person } = staffOf(call);
  person.accessToken ??= randomBytes(20).toString('hex');
  return { token: `http://${app.settings.fqdn}/?darida=${person.accessToken}` };
}
