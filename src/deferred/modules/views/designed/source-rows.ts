import { whenChanged } from '../../../../library/content/view/follow';
import { getText } from '../../../../library/core/get-text';
import { addContent, div } from '../../../../library/ui/elements/element';
import { guardPresses } from '../../../../library/ui/guard-presses';
import { own } from '../../../../pure/own';
import { runAll } from '../../../../pure/run-all';
import { type CachedRow, findRow, type Rows } from '../../../rows/cached-rows';
import type { Structure } from '../../../tables/definition';
import { getShownValue } from '../../../tables/export/records';
import { Renderer } from '../../../tables/renderer';
import { isFilledByPlugin } from '../../../tables/static/output-modifications';
import { nameOfWhat } from '../../../ui/name-of-what';
import { writeWords } from './clean-up';
import { DESIGNED, type Drawing } from './drawing';
import { everyRow, hasWork, isPressed, needsPage, type Place, placeOf } from './elements';
import { showButton, showButtonAround } from './gestures';

const NO_RESULTS = '[data-id*="dataSource-no-results-container-"]';
const DISPLAY = /^(.+)-row(?:-Clone-.*)?$/;

/** A block with all in it that its rows share. What differs is named by its index among all elements of a row. */
interface Mould {
  element: HTMLElement;
  values: { index: number; column: string; types: Record<string, string>; unit: string; isForPlugin: boolean }[];
  /** Words that hold an expression. */
  words: number[];
  /** Elements with a condition, a kind, a workflow or a script. */
  working: number[];
  /** Whether a kind, a script or a plug-in that fills a value may look around itself in the page. */
  needsPage: boolean;
  /** Elements that can be pressed, the inner ones first. */
  pressed: number[];
}

/** The rows of a data source. Each designed block is drawn once for each of them, and follows its changes. */
export class SourceRows {
  #source: HTMLElement;
  #drawing: Drawing;
  /** The designed blocks stay in the page, hidden, to say when there are no rows. */
  #blocks: { designed: HTMLElement; template: HTMLElement }[];
  #shown: Rows = {};
  #stops: (() => void)[] = [];

  constructor(source: HTMLElement, blocks: HTMLElement[], drawing: Drawing) {
    this.#source = source;
    this.#drawing = drawing;
    this.#blocks = blocks.map((designed) => {
      designed.dataset.blockUniqueId = random.string(8);
      return { designed, template: designed.cloneNode(true) as HTMLElement };
    });
    this.clear();
  }

  clear(): void {
    this.stopFollowing();
    this.#shown = {};
    $(this.#source).children('[data-datasource-row="1"]').remove();
    for (const { designed } of this.#blocks) designed.classList.add('displayNone');
  }

  stopFollowing(): void {
    runAll(this.#stops.splice(0));
  }

  /** Draws those rows of a cached table that aren't there yet, and tells how many. */
  add(name: string, ids: string[], structure: Structure): number {
    const found = ids.map((id) => [id, !own(this.#shown, id) && findRow(name, id)]).filter(([, row]) => row);
    const rows: Rows = Object.fromEntries(found);
    const fresh = Object.keys(rows);
    Object.assign(this.#shown, rows);
    // It is never shown: it lends its cell formats.
    const table = Object.assign(new Renderer(), { ORM: name, head_structure: structure });
    table.ownTable = [this.#shown, structure];

    const unfollowed: (() => void)[] = [];
    for (const { designed, template } of this.#blocks) {
      const mould = mouldOf(template, structure, this.#drawing);
      const elements = fresh.map((id) => {
        const element = mould.element.cloneNode(true) as HTMLElement;
        element.setAttribute('data-id', id);
        return element;
      });
      const waiting = new DocumentFragment();
      waiting.append(...elements);
      const enter = (): void => (this.#rowsOf(designed).pop() ?? designed).after(waiting);
      if (mould.needsPage) enter();
      for (const [index, id] of fresh.entries()) {
        const place = placeOf(designed, this.#drawing, { editId: id, updateLocalCache: name }, id);
        const refill = this.#fill(elements[index], id, mould, table, { ...place, values: rows[id] });
        const follow = (): void => void this.#stops.push(whenChanged(rows, id, refill));
        // A script may change the rows before its own. Others wait: what is followed is slower to read.
        if (mould.needsPage) follow();
        else unfollowed.push(follow);
      }
      // The browser takes in rows that are ready much quicker than it follows their changes.
      if (!mould.needsPage) enter();
    }
    runAll(unfollowed);
    showButtonAround(this.#source);
    return fresh.length;
  }

  /** Lets each block that has no row say so, and tells whether one does. */
  explainEmptyBlocks(): boolean {
    const explaining = this.#blocks.filter(({ designed }) => {
      const note = $(designed).find(NO_RESULTS);
      const speaks = note.length > 0 && this.#rowsOf(designed).every((row) => row.classList.contains('displayNone'));
      if (speaks) $(designed).append(note.removeClass('displayNone')).children().not(note).remove();
      designed.classList.toggle('displayNone', !speaks);
      return speaks;
    });
    return explaining.length > 0;
  }

  #rowsOf(designed: HTMLElement): HTMLElement[] {
    const { blockUniqueId } = designed.dataset;
    return [...this.#source.children].filter(
      (child): child is HTMLElement =>
        child.hasAttribute('data-datasource-row') && child.getAttribute('data-block-unique-id') === blockUniqueId,
    );
  }

  /** Returns what fills the row again. */
  #fill(
    element: HTMLElement,
    id: string,
    mould: Mould,
    table: Renderer,
    place: Place & { values: CachedRow },
  ): () => void {
    const { values, clickArgs } = place;
    const where = mould.needsPage ? undefined : (): Place => place;
    const fill = (): void => {
      const parts = partsOf(element);
      writeValues(parts, mould, table, id, values);
      for (const index of mould.words) writeWords(parts[index], { id, ofTable: place.row?.$dataSource });
      for (const index of mould.working)
        if (element.parentNode && element.contains(parts[index]))
          everyRow(parts[index], this.#drawing, clickArgs, where);
      for (const index of mould.pressed) showButton(parts[index]);
      const shown = mould.values.map(({ index }) => parts[index]).filter((part) => element.contains(part));
      const about = shown.map((part) => part.textContent?.trim()).find(Boolean) ?? '';
      for (const index of mould.working)
        if (parts[index].getAttribute('role') === 'button') nameOfWhat(parts[index], about);
    };
    const refill = (): void => {
      guardPresses(this.#source); // its height may change
      const hadFocus = element.contains(document.activeElement);
      $(element).empty();
      element.append(...mould.element.cloneNode(true).childNodes);
      fill();
      const [button] = $(element).find('[tabindex]').addBack('[tabindex]');
      if (hadFocus) button?.focus({ preventScroll: true });
    };
    fill();
    return refill;
  }
}

function mouldOf(template: HTMLElement, structure: Structure, drawing: Drawing): Mould {
  const element = template.cloneNode(true) as HTMLElement;
  const values = new Map<HTMLElement, Omit<Mould['values'][number], 'index'>>();
  Object.assign(element.dataset, { datasourceRow: '1', originalId: template.dataset.id });
  $(element).find(NO_RESULTS).addClass('displayNone');

  for (const display of element.querySelectorAll<HTMLElement>('[data-id*="-row"]')) {
    const key = DISPLAY.exec(display.dataset.id ?? '')?.[1];
    if (!key || !element.contains(display)) continue;
    const column = columnOf(key, structure);
    const definition = own(structure, column);
    if (!definition) {
      display.remove();
      continue;
    }
    const part = (ending: string): JQuery =>
      $(display)
        .find(`[data-id*="${$.escapeSelector(key + ending)}"]`)
        .first();
    const [name, value] = [part('-key'), part('-val')];
    display.dataset.dsType = definition.type ?? '';
    if (!name.find(DESIGNED).length) name.html(getText(definition.label || definition.name));
    if (!value.length) continue;
    const type = own(drawing.elementArguments, `${key}-val`)?.dataType;
    const unit = value.html().split('%').pop() ?? '';
    // A plug-in that fills the value may need what was designed for it.
    const isForPlugin = !!own(window.KestovaEngineFormTypeModifications, definition.type ?? '');
    values.set(value[0], { column, types: type ? { [column]: type } : {}, unit, isForPlugin });
    if (!isForPlugin) value.empty().append(div());
  }

  const parts = partsOf(element);
  const indexesOf = (test: (part: HTMLElement) => boolean): number[] =>
    parts.flatMap((part, index) => (test(part) ? [index] : []));
  const isFilledByPlugins = [...values.values()].some(({ isForPlugin }) => isForPlugin);
  return {
    element,
    values: [...values]
      .map(([part, value]) => ({ ...value, index: parts.indexOf(part) }))
      .filter(({ index }) => index >= 0),
    words: indexesOf((part) => part.matches(`${DESIGNED}[data-locale*=")}"]`)),
    working: indexesOf((part) => part === element || hasWork(part, drawing)),
    needsPage: isFilledByPlugins || parts.some((part) => needsPage(part, drawing)),
    pressed: indexesOf((part) => isPressed(part, drawing)).reverse(),
  };
}

const partsOf = (element: HTMLElement): HTMLElement[] => [element, ...element.querySelectorAll<HTMLElement>('*')];

/** The designer numbers a module's column when it is placed twice. */
function columnOf(key: string, structure: Structure): string {
  const column = key.includes('_custom_module_') ? key.split('-')[0] : key;
  return column === 'crm_app_users_email' && !own(structure, column) ? 'crm_app_users_guest_email' : column;
}

function writeValues(parts: HTMLElement[], mould: Mould, table: Renderer, id: string, row: CachedRow): void {
  for (const { index, column, types, unit, isForPlugin } of mould.values) {
    const part = parts[index];
    if (isForPlugin && isFilledByPlugin($(part), row[column], table.head_structure[column])) continue;
    if (isForPlugin) $(part).empty().append(div());
    const shown = getShownValue(table, column, id, row, types);
    for (const content of [shown, unit]) addContent(part.firstChild as HTMLElement, content);
  }
}
