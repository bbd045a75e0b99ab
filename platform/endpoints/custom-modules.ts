import { isRecord } from '../../src/pure/deep-merge';
import { own } from '../../src/pure/own';
import type { App } from '../business/apps';
import type { Row } from '../business/content';
import { findRows } from '../business/find-rows';
import { changeClickedRow, runFlow } from '../business/flows';
import { cachedTable, findTable } from '../business/tables';
import { Failure } from '../hosted/failure';
import { appOf, type Call } from '../server/call';
import { callerOf, isOfStaff } from '../server/caller';
import type { Route } from '../server/route';

/** Screens, tables and workflows that a business has made for itself. */
export const customModuleRoutes: Route[] = [
  ['POST', 'MAIN', 'api/v4/custom_modules/Modules/Get', getModules],
  ['POST', 'MAIN', 'api/v4/custom_modules/Views/DataSources/Get', getPage],
  ['POST', 'MAIN', 'api/v4/custom_modules/WorkflowGateway/Go', goOn],
];

/** All modules of the business travel together, save for those that not everybody may open. */
function getModules(call: Call): object {
  const { modules, systemVariables, closedModules } = appOf(call);
  const asked = call.form.text('module');
  const { customer } = callerOf(call);
  const isRegistered = !!customer && !!call.state.hosted.accounts.find(customer);
  const refusal = own<string>(closedModules, asked);
  if (refusal && !(refusal === 'auth_required' && isRegistered)) return { [refusal]: true };
  const open = Object.entries(modules).filter(([id]) => id === asked || !own(closedModules, id));
  return { result: Object.fromEntries(open.map(([id, module]) => [id, JSON.stringify(module)])), sys: systemVariables };
}

const ROWS_PER_PAGE = 20;

function getPage(call: Call): object {
  const { form } = call;
  const app = appOf(call);
  const name = `GC-M${form.text('viewModule')}V${form.text('view')}D${form.text('dataSource')}`;
  const isStaff = isOfStaff(call);
  const table = findTable(app, name, isStaff);
  if (!table) throw new Failure(404, 'Unknown module');
  const { search = '', ...filters } = { ...form.record('viewFilters'), ...form.record('filters') };
  const ids = findRows(app, table, { search: String(search), filters, date: {}, sort: '', isDescending: false });
  const start = ((Number(form.text('page')) || 1) - 1) * ROWS_PER_PAGE;
  return { id: name, result: cachedTable(app, name, isStaff, ids.slice(start, start + ROWS_PER_PAGE)) };
}

/** Does one step of a workflow. The device has sent what the steps before it brought. */
function goOn(call: Call): object {
  const { state, form } = call;
  callerOf(call);
  const app = appOf(call);
  const [workflowId, flowId] = [form.text('workflowId'), form.text('flowId')];
  const context = form.record('GC-DATA');
  const results = recordIn(context, workflowId);
  const clicked = recordIn(context, form.text('viewId')).DataSources;
  const step = {
    state,
    app,
    isStaff: isOfStaff(call),
    flow: findFlow(app, workflowId, flowId),
    entry: recordIn(results, flowId),
    results,
    clicked,
  };
  const result = runFlow(step);
  return {
    'GC-DATA': { [workflowId]: { [flowId]: result ?? {} }, forLocalCache: changeClickedRow(step) },
    next_flows: step.flow.standIn?.next_flows,
    ...(step.flow.flow_type === 'queryToForm' && { result }),
  };
}

const recordIn = (record: Row, name: string): Row => {
  const value = own(record, name);
  return isRecord(value) ? value : {};
};

function findFlow({ modules }: App, workflowId: string, flowId: string): Row {
  const workflows = Object.values(modules).map((module) => own<Row>(module.workflows, workflowId));
  const flow = own<Row>(workflows.find(Boolean)?.flows, flowId);
  if (!flow) throw new Failure(404, 'Unknown workflow');
  return flow;
}
