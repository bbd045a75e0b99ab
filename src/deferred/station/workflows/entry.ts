import { getText } from '../../../library/core/get-text';
import { react } from '../../../library/core/react';
import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { eachListed } from '../../../pure/each-listed';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Id } from '../../../types/content';
import type { Values } from '../../forms/definition';
import { nameOfWhat } from '../../ui/name-of-what';
import { formName, formsOf } from '../frame/helpers';
import { cellValue, hasCell } from './cell-value';
import type { StationForm } from './definition';
import { isHeldBy, keptRecord } from './records';
import { workflowsOf } from './run-trigger';

/** The element that shows one record. It keeps no copy: each update reads record and form anew. */
export const entry = {
  /** Empty until its owner has placed and updated it. */
  new(module: string, form: string, id: Id): JQuery {
    const empty = vrel.platforms.station.modules.all.templates.default(module, form, id);
    return entry.applyValuesOnTemplate(empty, module, form, id).addClass('animated slideInLeft');
  },

  applyValuesOnTemplate(element: JQuery, module: string, form: string, id: Id): JQuery {
    return react.on(element.attr('data-id', id), () => fill(element, module, formName(module, form)));
  },

  /** Runs the trigger. Where that does nothing, the record's form opens. */
  onClick(element: JQuery, module: string, asked: string, id: Id, _unused?: unknown, given?: string | Unset): void {
    const { workflows } = vrel.platforms.station;
    const [form, trigger] = [formName(module, asked), given || 'click'];
    const clicked = { edit_id: id, clicked_ele: element };
    const hasActed =
      trigger !== 'edit' &&
      workflowsOf(module, form, trigger) &&
      workflows.hasWorkflow(module, form, '', trigger, { ...clicked, data: keptRecord(module, id) });
    if (!hasActed) workflows.edit(module, form, clicked);
  },
};

/** An entry without values: a row or a card, with a cell for each column that is shown. */
export function template(module: string, form: string, _id?: Id): JQuery {
  const { cols, view, btns } = definitionOf(module, form);
  const cells = eachListed(
    cols,
    `the columns of ${module}`,
    (column, key) => hasCell(key, column) && newElement(view === 'table' ? 'td' : 'div', '', `${module}-${key}`),
  );
  if (view !== 'table') return div('block fleft w-100 module-entry', cells, { 'data-module-entry': 1 });

  const row = newElement('tr', cells);
  const buttons = eachListed(btns, `the buttons of ${module}`, (button) => {
    const face = `${getText(button.label)} ${button.icon ? icon(button.icon) : ''}`;
    return btn(button.button_class, face, pressing(row, module, form, button.click));
  });
  return buttons.length ? row.append(newElement('td', buttons, 'btns')) : row;
}

const definitionOf = (module: string, form: string): StationForm => own(formsOf(module), formName(module, form)) ?? {};

function pressing(element: JQuery, module: string, form: string, trigger?: string) {
  return ({ detail = 0 }: JQuery.TriggeredEvent): void => {
    // The first half of a double click may take an entry away: the second would hit the one that has moved up.
    if (detail < 2) entry.onClick(element, module, form, element.attr('data-id') ?? '', undefined, trigger);
  };
}

/** A column of such a name would cut the entry off from its record. */
const OWN_MARKS = /^(id|react)$/i;

function fill(element: JQuery, module: string, form: string): void {
  const record = keptRecord(module, element.attr('data-id'));
  const { cols, view, query } = definitionOf(module, form);
  if (!record || (query && !meetsOne(query, record))) {
    element.remove();
    return;
  }
  eachListed(cols, `the columns of ${module}`, (column, key) => {
    const cell = element.find('div, td').filter((_index, one) => $(one).hasClass(`${module}-${key}`));
    const value = own<any>(record, key);
    // Not every column's name is one for an attribute.
    if (!OWN_MARKS.test(key)) vrel.try(() => element.attr(`data-${key}`, value ?? null));
    if (value === undefined) {
      cell.empty();
      return;
    }
    const shown = cellValue(key, column, value, view === 'table');
    const name = newElement('span', getText(column.label, true), 'module-label');
    cell.filter('td').html(shown);
    cell
      .filter('div')
      .empty()
      .append(name, newElement('span', shown, 'module-value'));
  });
  const about = element
    .children()
    .not('.btns')
    .get()
    .map(({ textContent }) => textContent.trim())
    .find(Boolean);
  for (const button of element.find('.btns > .kesto-btn')) nameOfWhat(button, about ?? '');
  if (form === 'table') return;
  element
    .off('click')
    .on('click', pressing(element, module, form))
    .addClass('pointer');
  if (!element.is('tr, [role]')) asButton(element);
}

const meetsOne = (query: Values[], record: Values): boolean =>
  eachListed(query, 'a query', (wanted) => Object.entries(wanted).every(isHeldBy(record))).length > 0;
