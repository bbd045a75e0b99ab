import { deepMerge } from '../../src/pure/deep-merge';
import { type App, settingsOf } from '../business/apps';
import { contentGroups, type Row } from '../business/content';
import { isProcessed, ordersOfRoom } from '../business/orders';
import { isStaff, type Session } from '../business/sessions';
import type { Call } from '../server/call';
import { findSession, sessionOf } from '../server/caller';
import type { Route } from '../server/route';
import type { State } from '../state';

/** Staff and checked-in guests keep a copy of the content, and ask whether it is still the newest. */
export const contentDownloadRoutes: Route[] = [
  ['GET', 'CLOUD', 'qkApi', download],
  ['POST', 'CLOUD', 'api/Polling/Poll', poll],
];

/** The client stores only the tables of its last download, so each one holds them all. */
function download(call: Call): object {
  const session = sessionOf(call);
  const { app } = session;
  return {
    colors: settingsOf(call.state, app).global_settings,
    ...contentGroups(app.content),
    stations: app.stations,
    ...(isStaff(session) ? stationTables(call.state, session) : guestTables(call.state, session)),
  };
}

/** Finished orders stay away: else each edit of a dish would bring every station the whole past. */
function stationTables({ orders }: State, { app, person }: Session): object {
  const rows = orders.filter((group) => group.app === app && !isProcessed(group)).flatMap((group) => group.rows);
  const permissions = (person.permissions ?? []).map((name) => [name, 1]);
  return {
    orders: Object.fromEntries(rows.map((row) => [row.id_order, row])),
    perm: { perms: JSON.stringify(Object.fromEntries(permissions)), buildings: person.buildings },
    station_opts: app.station_opts,
    buildings: app.buildings,
    locs: viewsById(app),
  };
}

function guestTables(state: State, session: Session): object {
  const { app } = session;
  const own = ordersOfRoom(state, session);
  const groups = new Set(own.map((group): unknown => group.id_order_group));
  const designs = Object.entries(app.design).map(([view, design]) => [view, JSON.stringify(design)]);
  const tree = own.flatMap(({ rows }) =>
    rows.map((row) => ({ [row.id_menu_cart]: { [row.id_order_group]: { [row.id_order]: row } } })),
  );
  return {
    orders: deepMerge({}, ...tree),
    location: viewsById(app)[app.activeView],
    design: { 1: { design_value: Object.fromEntries(designs) } },
    messages: { ...state.notices.filter(({ id_order_group }) => groups.has(id_order_group)).map(({ text }) => text) },
  };
}

const viewsById = ({ views }: App): Row => Object.fromEntries(views.map((view) => [view.id_location, view]));

function poll(call: Call): object {
  const session = findSession(call);
  if (!session) return { auth: ['connection failed'] };
  const { app } = session;
  const clientVersion = String(app.contentVersion);
  const hasNewOrders = isStaff(session) && session.seenOrders !== app.orderChanges;
  session.seenOrders = app.orderChanges;
  return {
    auth: ['ok'],
    user_specific: hasNewOrders,
    status: call.form.text('clientVersion') === clientVersion ? '' : 'changed',
    clientVersion,
  };
}
