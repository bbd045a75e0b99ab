import type { Row } from '../../../business/content';
import { moduleTable } from '../../../business/tables';
import { element, styles, type Tool, text, words, workflow } from './designer';
import { lostProperty } from './lost-property';
import { sampler } from './sampler';

/** A further module is a file in this folder, and an entry here. */
const TOOLS: Tool[] = [lostProperty, sampler];

/** The page "Tools", which the plug-in `demo_modules` opens. */
const [MODULE, VIEW] = ['4', '400'];

/** What the tools add to the records of the business. */
export const tools = {
  modules: { [MODULE]: overview(), ...Object.fromEntries(TOOLS.map(({ id, record }) => [id, record])) },
  moduleRows: Object.fromEntries(TOOLS.map(({ id, rows = {} }) => [moduleTable(id), rows])),
  newRows: Object.fromEntries(TOOLS.map(({ id, newRow }) => [moduleTable(id), newRow])),
  forms: Object.assign({}, ...TOOLS.map(({ forms }) => forms)),
};

function overview(): Row {
  const view: Row = { view_type: 'custom', view_name: words('Tools', 'Werkzeuge', 'Outils'), elementArguments: {} };
  const workflows: Row = {};
  const rules: Row = { 'kesto-htmlgen-container': { display: 'grid', gap: '12px', 'max-width': '48em' } };
  const entries = TOOLS.map(({ id, viewId, about, record }) => {
    const [entry, workflowId] = [`tool-${id}`, `${VIEW}${id}`];
    view.elementArguments[entry] = { click: { moduleId: MODULE, workflowId } };
    workflows[workflowId] = workflow(workflowId, [{ flow_type: 'loadView', moduleId: id, viewId }]);
    rules[entry] = {
      padding: '16px',
      background: 'var(--surface)',
      border: '1px solid var(--line)',
      'border-radius': 'var(--corner)',
    };
    rules[`${entry}-name`] = { 'font-size': 'var(--type-large)', 'font-weight': 'var(--weight-title)' };
    rules[`${entry}-about`] = { color: 'var(--soft)' };
    return element(entry, '', text(`${entry}-name`, record.views[viewId].view_name) + text(`${entry}-about`, about));
  });
  const designed = { html: { 1024: entries.join('') }, styles: { 1024: styles(rules) } };
  return { cols: {}, views: { [VIEW]: { ...view, ...designed } }, workflows };
}
