import { parseJson } from '../../src/pure/json';
import { randomLetters } from '../../src/pure/random-letters';
import { Failure } from '../hosted/failure';
import type { State } from '../state';
import type { App } from './apps';
import type { Row } from './content';
import { sendMail } from './mails';
import { addRow, changeCells, removeRow } from './records';
import { moduleTable, type Table } from './tables';

/** One step of a module's workflow, as far as the servers do it. */
export interface Step {
  state: State;
  app: App;
  isStaff: boolean;
  /** Its `standIn` says what a real server would know from its own configuration. */
  flow: Row;
  /** What the device has put into the step's result beforehand. */
  entry: Row;
  /** The results of the same workflow so far, by flow. */
  results: Row;
  /** The row on which the user acted, with its module. */
  clicked?: Row;
}

/** By the type of the flow. What they return is the step's result. */
const WORK: Record<string, (step: Step) => unknown> = {
  insert: addRecord,
  loopInsert: addRecord,
  query: count,
  queryGenerator: count,
  delete: (step) => removeRow(...rowOf(step)),
  edit: (step) => {
    const { set } = step.flow.standIn;
    changeCells(...rowOf(step), set);
    return set;
  },
  updateOtherRecord: changeOthers,
  editForm: (step) => recordOf(step),
  queryToForm: (step) => recordOf(step, { ...step.results[step.flow.flow_chain], $moduleId: step.flow.moduleId }),
  loadView: readModule,
  modal_with_view: readModule,
  generate_pdf: ({ state, flow }) => storeDocument(state, flow.standIn),
  pdf_of_view: ({ state, entry }) => storeDocument(state, { ...parseJson(entry.data), signature: entry.signature }),
  pdf_with_signature: ({ state, flow, entry: { signature } }) =>
    signature ? storeDocument(state, { ...flow.standIn, signature }) : flow.standIn,
  email: mail,
};

export function runFlow(step: Step): unknown {
  const work = WORK[step.flow.flow_type];
  if (!work) throw new Failure(400, 'This is no work for a server');
  return work(step);
}

/** Any step may change the clicked row on the side. Returns the new values by module. */
export function changeClickedRow(step: Step): Row | undefined {
  const { clicked, flow } = step;
  const cells = flow.standIn?.alsoSet;
  if (!cells) return undefined;
  changeCells(...rowOf(step), cells);
  return { [clicked?.$moduleId]: cells };
}

function tableOf({ app, isStaff }: Step, moduleId: unknown): Table {
  const table = app.tables[moduleTable(moduleId)];
  if (!table) throw new Failure(404, 'Unknown module');
  if (!isStaff && app.ofStaff[moduleTable(moduleId)]) throw new Failure(403, 'You are not allowed to do this');
  return table;
}

function rowOf(step: Step, { id, $moduleId }: Row = step.clicked ?? {}): [Table, string] {
  const table = tableOf(step, $moduleId);
  if (!table.rows[id]) throw new Failure(404, 'This record doesn’t exist anymore');
  return [table, String(id)];
}

function recordOf(step: Step, named?: Row): Row {
  const [{ rows }, id] = rowOf(step, named);
  return rows[id];
}

function addRecord({ app, flow: { moduleId, standIn } }: Step): Row {
  return { id: addRow(app, moduleTable(moduleId), standIn.set) };
}

const matching = ({ rows }: Table, where: Row = {}): string[] =>
  Object.keys(rows).filter((id) => Object.entries(where).every(([column, value]) => rows[id][column] === value));

function count({ app, flow: { standIn } }: Step): Row {
  return { count: matching(app.tables[standIn.count], standIn.where).length };
}

function changeOthers(step: Step): Row {
  const { moduleId, standIn } = step.flow;
  const table = tableOf(step, moduleId);
  const $ids = matching(table, standIn.where);
  for (const id of $ids) changeCells(table, id, standIn.set);
  return { $ids, ...standIn.set };
}

/** For a device that doesn't hold the module yet. */
function readModule({ app, flow: { moduleId } }: Step): Row {
  return { moduleData: { result: JSON.stringify(app.modules[moduleId]) } };
}

/** Real servers would make a PDF file of it. */
function storeDocument({ hosted }: State, { html = '', styles = '', signature }: Row): Row {
  const picture = /^data:image\/png;base64,[\w+/=]+$/.test(signature) ? `<img src="${signature}" alt="Signature">` : '';
  const content = `<!doctype html><style>${[styles].flat().join('\n')}</style>${html}${picture}`;
  return {
    file: hosted.storage.put(`documents/${randomLetters(40)}-Z-document.html`, Buffer.from(content), 'text/html'),
  };
}

function mail({ state, app, entry }: Step): void {
  const to = entry.email || `info@${app.key}.example`;
  sendMail(state, { to, subject: app.qk_app_name, text: 'Here is what you asked for.' });
}
