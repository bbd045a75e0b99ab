import { asButton, press } from '../../../../library/ui/elements/as-button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { say, sayHits } from '../../../../library/ui/say';
import { dropSecondPress } from '../../../../library/ui/second-tap';
import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { labelHtml } from '../../../../pure/label-html';
import { isUnset } from '../../../../pure/nothing';
import { hasOwn, own } from '../../../../pure/own';
import { withId } from '../../../../pure/selectors';
import { type Rows, rowsOf } from '../../../rows/cached-rows';
import { partsOf } from '../../blocks';
import { element } from '../../element';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';
import { render as renderBox } from '../backend-search';
import { isPassing, type OnKey } from '../text/line';

const ROW = 'search-result-row';

/** Searches rows that the device holds, at each key, and keeps the ids of one or several. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const selectable = String(option('selectable'));
  const selection = div('selection');
  let box = $();
  let searched: string | undefined;

  const onKey: OnKey = (text, _field, event) => {
    // The input also reports when a click leaves it: a new list would take away the row under that click.
    if (text === searched || isPassing(event) || (event.type === 'change' && !text && !box.length)) return;
    const results = text.length < Number(option('search_min_length')) ? note('validate_X_chars') : find(option, text);
    if (!results) return;
    searched = text;
    box.remove();
    box = resultsBox(results, close).insertAfter(frame);
    box.on('click', `.${ROW}`, ({ currentTarget }) => choose(currentTarget)).on('keydown', `.${ROW}`, press);
    const hits = box.find(`.${ROW}`).length;
    if (hits) sayHits(hits);
    else say(box.text());
    markChosen();
  };
  const frame = renderBox(form, onKey);
  const field = frame.children('input').removeAttr('value');
  field.attr({ placeholder: `${label('search')}...`, autocomplete: 'off' });
  const rows = searchedRows(option);
  const isNone = (id: string): boolean => id === '0' && !!rows && !hasOwn(rows, id); // servers write 0 where there is none
  for (const id of String(form.helpers.getVal() ?? '').split(',')) if (id && !isNone(id)) add(id);
  return $([selection[0], frame[0]]);

  function close(): void {
    box.remove();
    box = $();
    searched = undefined;
    field.val('');
  }

  function choose(row: HTMLElement): void {
    const id = row.dataset.id as string;
    if (row.classList.contains('selected')) entryOf(id).remove();
    else if (selectable === 'unlimited') add(id);
    else if (selectable === '1') {
      selection.empty();
      add(id);
      close();
      entryOf(id).trigger('focus');
    } else return;
    changed();
  }

  function add(id: string): void {
    if (entryOf(id).length) return;
    const entry = selectionEntry(option, id).appendTo(selection);
    entry.on('click', () => {
      entry.remove();
      dropSecondPress(); // the next one comes to stand there
      changed();
    });
  }

  function entryOf(id: string): JQuery {
    return selection.children(withId(id));
  }

  function changed(): void {
    markChosen();
    form.helpers.changed(selection);
  }

  function markChosen(): void {
    if (selectable !== 'unlimited') return;
    const chosen = new Set(idsIn(selection));
    for (const row of box.find(`.${ROW}`))
      row.setAttribute('aria-pressed', String(row.classList.toggle('selected', chosen.has(row.dataset.id))));
  }
}

export const collect = (form: Form): string => idsIn(partsOf(form.form_collect.current, '.selection')).join(',');

export const defaults = {
  search_min_length: 3,
  search_scope: 'localCache',
  selectable: 1,
  selection_class: 'button-new-green',
};

const idsIn = (selection: JQuery): (string | undefined)[] =>
  Array.from(selection.children(), (entry) => entry.dataset.id);

const listOf = (option: Options, key: string): string[] => Object.values(parseJson(option(key)));

const scopeOf = (option: Options): any => own<any>(globalThis, option('search_scope'));

function searchedRows(option: Options): Rows | undefined {
  return scopeOf(option) === localCache ? rowsOf(option('search')) : own(scopeOf(option), option('search'));
}

/** Nothing when the column's definition is at fault. */
function find(option: Options, text: string): HTMLElement[] | undefined {
  const [rows, columns] = [searchedRows(option), listOf(option, 'search_columns')];
  const fault =
    (!scopeOf(option) && 'scope not found') ||
    (!rows && 'object in scope not found') ||
    (option('search_columns') && !columns.length && 'no columns assigned');
  if (fault) {
    console.log(`frontend_search failed - ${fault}`);
    return undefined;
  }
  const wanted = text.toLowerCase();
  const holdsIt = (value: unknown): boolean => typeof value === 'string' && value.toLowerCase().includes(wanted);
  const hits = Object.entries(rows ?? {}).filter(([, row]) => columns.some((column) => holdsIt(row?.[column])));
  if (!hits.length) return note('no_results');

  const [shown, selectable] = [listOf(option, 'search_show_columns'), String(option('selectable'))];
  const asChoice = ['1', 'unlimited'].includes(selectable) && { role: 'button', tabindex: 0 };
  const style = `width: ${Math.min(100, 200 / shown.length)}%`;
  return hits.map(([id, row]) => {
    const cells = shown.map((column) => element('div', { style }, new Text(textOf(row[column]))));
    return element('div', { class: `${ROW} selectable-${selectable}`, 'data-id': id, ...asChoice }, ...cells);
  });
}

const textOf = (value: unknown): string => (isUnset(value) ? '' : String(value));

const note = (key: string): HTMLElement[] => div('vrel-search-note', label(key)).get();

function resultsBox(results: HTMLElement[], close: () => void): JQuery {
  const cross = asButton(div('vrel-search-close', icon(icons.close), { 'aria-label': label('close') }));
  return div('vrel-search-results', [cross.on('click', close), div('vrel-search-list', results)]);
}

/** What is shown of a chosen row, if there is one. */
export function textsOfRow(option: Options, id: string): string[] | undefined {
  const row = own(searchedRows(option), id);
  return row && listOf(option, 'selected_show_columns').map((column) => textOf(row[column]));
}

function selectionEntry(option: Options, id: string): JQuery {
  const columns = listOf(option, 'selected_show_columns');
  const lines = textsOfRow(option, id)?.map((text, place) => {
    const title = isOn(option('selected_show_labels')) ? `<b>${labelHtml(columns[place])}</b> ` : '';
    return div('', title + escapeHtml(text));
  });
  const words = div('', lines?.length ? lines : escapeHtml(id));
  return asButton(div(`selection-entry ${option('selection_class')}`, [words, icon(icons.close)], { 'data-id': id }));
}
