import { isContent } from '../business/content';
import { isCustomer } from '../business/customers';
import { placeOrder, setStatus } from '../business/orders';
import { changeRow, raiseVersion } from '../business/views';
import { Failure } from '../hosted/failure';
import { type Call, namedApp } from '../server/call';
import type { Route } from '../server/route';
import { reset } from '../state';

/** With these, tests look behind the servers and make them do what seldom happens. Bodies are JSON. */
export const switchRoutes: Route[] = [
  ['GET', 'SWITCH', '__log', ({ state }) => state.log],
  ['DELETE', 'SWITCH', '__log', ({ state }) => void state.log.splice(0)],
  ['GET', 'SWITCH', '__mails', ({ state }) => state.mails],
  ['GET', 'SWITCH', '__notices', ({ state }) => state.notices],
  ['GET', 'SWITCH', '__reports', ({ state }) => state.reports],
  ['POST', 'SWITCH', '__fault', orderFault],
  ['POST', 'SWITCH', '__set', writeValue],
  ['POST', 'SWITCH', '__content', changeContent],
  ['POST', 'SWITCH', '__order', order],
  ['POST', 'SWITCH', '__status', changeStatus],
  ['POST', 'SWITCH', '__expire', endSessions],
  ['POST', 'SWITCH', '__reset', ({ state }) => reset(state)],
];

function orderFault({ state, form }: Call): void {
  const { times = 1, status, body, delay = 0, drop, down, port } = form.fields;
  if (down === undefined) {
    const path = form.text('path').replace(/^\//, '');
    // What is left of a fault is taken back by ordering it no times.
    if (times === 0) state.faults = state.faults.filter((fault) => !fault.path.startsWith(path));
    else state.faults.push({ path, times, status: status ?? (body && 200), body, delay, drop });
    return;
  }
  const isHosted = port === 8101 || port === state.ports.hosted;
  if (!isHosted) state.isDown = down;
  if (isHosted || port === undefined) state.hosted.setDown(down);
}

function writeValue({ state, form }: Call): void {
  state.hosted.database.write(form.text('path'), form.fields.value);
}

function changeContent(call: Call): void {
  const { state, form } = call;
  const app = namedApp(call, 'app');
  const table = form.text('table');
  if (!table) raiseVersion(state, app);
  else if (isContent(table)) changeRow(state, app, table, form.text('id'), form.fields.values);
  else throw new Failure(404, 'Unknown table');
}

function order({ state, form }: Call): object {
  const [customer, offer] = [form.text('customer'), form.text('offer')];
  const articles = form.list('articles').map(String);
  const app = state.apps.find(({ content }) => content.offers[offer]);
  if (!app || !isCustomer(state, customer) || !articles.every((id) => app.content.articles[id]))
    throw new Failure(404, 'Unknown customer, offer or article');
  const entries = articles.map((order_value) => ({ order_value, id_menu_cart: Number(offer) }));
  const { id_order_group, order_number, rows } = placeOrder(state, app, { customer }, entries);
  return { id_order_group, order_number, rows };
}

function changeStatus({ state, form }: Call): object {
  return { result: setStatus(state, form.list('ids'), form.fields.status ?? null) };
}

function endSessions({ state, form }: Call): void {
  const username = form.text('username');
  state.sessions = state.sessions.filter(({ person }) => person.username !== username);
}
