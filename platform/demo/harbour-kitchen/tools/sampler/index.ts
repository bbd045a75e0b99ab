import type { Row } from '../../../../business/content';
import { element, type Tool, text, words, workflow } from '../designer';
import { BOAT, cols, FORM, form, MODULE, rows, VIEWS } from './boats';
import * as steps from './steps';

const workflows: Row = {};
const elementArguments: Row = { boats: { moduleId: MODULE }, bookings: { moduleId: '3' } };

/** Also enters the sample's workflow, and has the button play it. */
function button({ name, title, flows }: steps.Sample): string {
  const [id, workflowId] = [`play-${name}`, `${MODULE}${Object.keys(workflows).length + 10}`];
  workflows[workflowId] = workflow(workflowId, flows(workflowId));
  elementArguments[id] = { click: { moduleId: MODULE, workflowId } };
  const caption = text(`${id}-type`, words(/^\d/.test(name) ? `# ${name}` : name), 'text', { class: 'sampler-type' });
  return element(id, 'button', [text(`${id}-title`, title), caption], { class: 'sampler-button' });
}

const buttons = (id: string, samples: steps.Sample[]): string =>
  element(`${id}-buttons`, '', samples.map(button), { class: 'sampler-buttons' });

const section = (id: string, title: string, samples: steps.Sample[], above = ''): string =>
  text(`${id}-heading`, title, 'text', { class: 'sampler-heading' }) + above + buttons(id, samples);

/** The rows of a module, each with these columns and buttons. */
function source(id: string, moduleId: string, columns: string[], samples: steps.Sample[]): string {
  const value = (column: string): string =>
    element(`${column}-row`, '', [
      element(`${column}-key`, ''),
      element(`${column}-val`, '', '%value%', { 'view-to-excel-cell': 1 }),
    ]);
  const values = element(`${id}-values`, '', columns.map(value), { class: 'sampler-values' });
  const marks = { class: 'sampler-record', ...(moduleId === MODULE && { 'view-to-excel-row': 1 }) };
  return element(
    id,
    'dataSources',
    element(`dataSource-block-${moduleId}`, '', [values, buttons(id + moduleId, samples)], marks),
  );
}

const view = (name: string, ...parts: string[]): Row => ({
  view_type: 'custom',
  view_name: name,
  html: { 1024: element('sampler', '', parts, { class: 'sampler' }) },
  elementArguments,
});

/** The script of an element opens the other module, which the servers may refuse. */
function doorTo(moduleId: string, name: string): Row {
  elementArguments[`door-${moduleId}`] = {
    lowCodeJs: `vrel.custom_modules.views.init(${moduleId}, ${moduleId}, null, el)`,
  };
  return view(name, element(`door-${moduleId}`, ''));
}

const BOOKING = ['title', 'guest', 'status'].map((column) => `_custom_module_3_${column}`);

const views = {
  [VIEWS.sampler]: view(
    words('Workflow sampler', 'Musterabläufe', 'Exemples de processus'),
    section(
      'records',
      words('Boats', 'Boote', 'Bateaux'),
      steps.RECORDS,
      source('boats', MODULE, Object.values(BOAT), steps.ON_A_BOAT),
    ),
    section('dialogs', words('Dialogs', 'Dialoge', 'Dialogues'), steps.DIALOGS),
    section('ways', words('Views and links', 'Ansichten und Links', 'Vues et liens'), steps.WAYS),
    section('documents', words('Documents', 'Dokumente', 'Documents'), steps.DOCUMENTS),
    section('control', words('Account and control', 'Konto und Steuerung', 'Compte et commande'), steps.CONTROL),
    section('closed', words('Closed modules', 'Geschlossene Module', 'Modules fermés'), steps.CLOSED),
    section('spa', words('Spa'), steps.SPA, source('bookings', '3', BOOKING, steps.ON_A_BOOKING)),
  ),
  [VIEWS.harbour]: view(
    words('Harbour', 'Hafen', 'Port'),
    section(
      'harbour',
      words(
        'Your boat lies at pier {pier (URI:pier:::)}',
        'Dein Boot liegt am Steg {pier (URI:pier:::)}',
        'Votre bateau est au ponton {pier (URI:pier:::)}',
      ),
      steps.ON_A_PAGE,
    ),
  ),
  [VIEWS.jacket]: view(
    words('Life jacket', 'Schwimmweste', 'Gilet de sauvetage'),
    text(
      'rule',
      words('Everybody on board wears one.', 'An Bord tragen alle eine.', 'À bord, tout le monde en porte un.'),
    ),
    buttons('jacket', steps.IN_A_DIALOG),
  ),
  [VIEWS.members]: doorTo('98', words('Members', 'Mitglieder', 'Membres')),
  [VIEWS.owner]: doorTo('99', words('Owner', 'Geschäftsleitung', 'Direction')),
};

const CLASSES: Record<string, Row> = {
  sampler: { display: 'grid', gap: '12px', 'grid-template-columns': 'minmax(0, 1fr)', padding: '0 0 16px' },
  'sampler-heading': { 'margin-top': '16px', 'font-size': 'var(--type-large)', 'font-weight': 'var(--weight-title)' },
  'sampler-buttons': {
    display: 'grid',
    gap: '8px',
    'grid-template-columns': 'repeat(auto-fill, minmax(min(8.5em, 100%), 1fr))',
  },
  'sampler .sampler-button': {
    'flex-direction': 'column',
    'align-items': 'start',
    'justify-content': 'space-between',
    padding: '8px 12px',
    border: '1px solid var(--line)',
    background: 'var(--surface)',
    'font-size': 'var(--type-note)',
    'line-height': '1.25',
    'text-align': 'start',
    'overflow-wrap': 'anywhere',
  },
  'sampler .sampler-button:hover': { background: 'var(--tint)' },
  'sampler-type': { color: 'var(--soft)', 'font-size': 'var(--type-bar)', 'font-weight': '400' },
  'sampler-record': { padding: '12px 0', 'border-bottom': '1px solid var(--line)' },
  'sampler-values': { display: 'flex', 'flex-wrap': 'wrap', gap: '4px 24px', 'margin-bottom': '8px' },
  'sampler-values > :first-child': { 'min-width': '5em', 'font-weight': 'var(--weight-title)' },
};

/** A button for every type of flow, at work on a small boat hire. */
export const sampler: Tool = {
  id: MODULE,
  viewId: VIEWS.sampler,
  about: words(
    'Samples for developers: every step that a workflow can take.',
    'Beispiele für Entwickler: jeder Schritt, den ein Ablauf kennt.',
    'Exemples pour développeurs : chaque étape d’un processus.',
  ),
  record: {
    cols,
    views,
    workflows,
    variables: { 1: { variable_value: '+41445550100' } },
    classes: Object.fromEntries(Object.entries(CLASSES).map(([name, css]) => [name, { css }])),
  },
  rows,
  forms: { [`GC-M${MODULE}F${FORM}`]: form },
};
