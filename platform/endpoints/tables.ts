import { isRecord } from '../../src/pure/deep-merge';
import { EVERY_ROW } from '../../src/pure/every-row';
import { own } from '../../src/pure/own';
import { isContent, type Row } from '../business/content';
import { findRows } from '../business/find-rows';
import { followTill } from '../business/orders';
import { saveRecord } from '../business/records';
import { cachedTable, findForm, findTable, PICTURE_FORM, type Table, tableName } from '../business/tables';
import icons from '../demo/harbour-kitchen/icons.json';
import { Failure } from '../hosted/failure';
import { appOf, type Call } from '../server/call';
import { callerOf, isOfStaff, staffOf } from '../server/caller';
import { onBoth, type Route } from '../server/route';

/** Tables, the forms for their records, and how each person has arranged them. */
export const tableRoutes: Route[] = [
  ...onBoth('Data/RFT/Get', getPage),
  ...onBoth('Content/Get', getTables),
  ...onBoth('Content/Set', save),
  ...onBoth('ORM/Forms/Get', getForm),
  ['POST', 'CLOUD', 'api/ORM/Forms/GetData', getRecord],
  ['POST', 'CLOUD', 'api/User/Meta/CustomizedRFTs/Set', keepLayouts],
  ['POST', 'CLOUD', 'api/User/Meta/Get', (call) => ({ 'Kesto-Customized-RFTs': staffOf(call).person.layouts ?? '{}' })],
  ['POST', 'CLOUD', 'api/Icons/Get', ({ form }) => ({ result: own<string[]>(icons, form.text('group')) ?? [] })],
];

/** These hold what only staff may see. */
const OF_STAFF = ['sales'];

function demandReader(call: Call, name: string): void {
  if (OF_STAFF.includes(name)) staffOf(call);
}

function getPage(call: Call): object {
  const { form } = call;
  const app = appOf(call);
  const name = form.text('A');
  demandReader(call, name);
  const table = findTable(app, name, isOfStaff(call));
  if (!table) throw new Failure(404, 'Unknown table');
  const { search, filters, date, sb, st, p, all } = form.record('F');
  const ids = findRows(app, table, {
    search: String(search ?? ''),
    filters: isRecord(filters) ? filters : {},
    date: isRecord(date) ? date : {},
    sort: String(sb ?? ''),
    isDescending: st === 'DESC',
  });
  const size = Number(form.text('I'));
  const start = size * ((Number(p) || 1) - 1);
  const sent = size && all !== EVERY_ROW ? ids.slice(start, start + size) : ids;
  const result = form.text('no_results') === '1' ? undefined : ids.length;
  return { [name]: cachedTable(app, name, isOfStaff(call), sent), count: { result, ...statistics(table, ids) } };
}

/** Tables with amounts tell their sum, also when no row matches. */
function statistics(table: Table, ids: string[]): object {
  if (!Object.values<Row>(table.rows).some(({ amount }) => amount !== undefined)) return {};
  const rows: Row[] = ids.map((id) => table.rows[id]);
  const amounts = rows.filter((row) => row.status !== 'storno').map((row) => Number(row.amount));
  return { revenue: amounts.reduce((sum, amount) => sum + amount, 0) };
}

function getTables(call: Call): object {
  const app = appOf(call);
  const names = call.form.list('data').map(String);
  for (const name of names) demandReader(call, name);
  return Object.fromEntries(names.map((name) => [name, cachedTable(app, name, isOfStaff(call))]));
}

function getForm(call: Call): object {
  const form = findForm(appOf(call), call.form.text('t'));
  return form ? { groups: {}, opts: {}, ...form } : { not_exists: true };
}

function getRecord(call: Call): object {
  const name = call.form.text('t');
  demandReader(call, name);
  const row = own<Row>(findTable(appOf(call), name, isOfStaff(call))?.rows, call.form.text('id'));
  if (!row) throw new Failure(404, 'This record doesn’t exist anymore');
  return { result: row };
}

/** Values come as a list of records with one member each, so that they keep their order. */
function save(call: Call): object {
  const { state, form } = call;
  const name = form.text('t');
  callerOf(call); // many forms are for everybody, but not for a login that has ended
  if (isContent(name) || name === PICTURE_FORM) staffOf(call, 'perm_editOffers');
  else demandReader(call, name);
  if (form.text('i') && own(appOf(call).ofStaff, tableName(name))) staffOf(call);
  if (form.text('v').includes('offlineStoredId')) throw new Failure(400, 'A file is still waiting on the device');
  const values = Object.assign({}, ...form.list('v'));
  const [app, id] = [appOf(call), form.text('i')];
  const reply = saveRecord(state, app, { name, id, values, language: form.text('el') || 'en' });
  if (name === 'sales' && 'paid' in values) followTill(state, app, app.tables.sales.rows[id]?.id_order_group);
  return reply;
}

function keepLayouts(call: Call): void {
  staffOf(call).person.layouts = call.form.text('data');
}
