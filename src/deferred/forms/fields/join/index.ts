import { btn } from '../../../../library/ui/elements/button';
import { searchBox } from '../../../../library/ui/elements/controls/search';
import { type Content, div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { placeholder } from '../../../../library/ui/placeholder';
import { sayHits } from '../../../../library/ui/say';
import { dropSecondPress } from '../../../../library/ui/second-tap';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import { hasOwn, own } from '../../../../pure/own';
import { sameId } from '../../../../pure/same-id';
import {
  type CachedRow,
  type CachedTable,
  changeRow,
  findRow,
  loadedTable,
  type Rows,
  rowsOf,
} from '../../../rows/cached-rows';
import { whenRemoved } from '../../../ui/when-removed';
import { blockOf, depthOf, findBlock } from '../../blocks';
import type { Column, Columns } from '../../definition';
import type { Form } from '../../form';
import { copyKey, joinedColumns, joinedRow, joinsLike } from './columns';
import { drawEntry, type Look } from './entry';
import { fetchRow, searchRows } from './request';

const SELECTED = 'vrel-form-join-search-result-selected';
const PAUSE = 800;

/** Links a record to one row of another table, which is searched on the server. */
export const render = (form: Form): JQuery => new Join(form).container;

export function collect(form: Form): string | null {
  return form.form_collect.current.find(`.${SELECTED}`).attr('data-value') ?? null;
}

export const defaults = { join_output: '*' };

class Join {
  container: JQuery;
  private field: JQuery;
  /** A click in there must not go to the box, which would open the keyboard. */
  private list = div('vrel-form-join-search-results', '', { tabindex: -1 });
  private selected = $();
  private column: Column;
  private structure: Columns | undefined;

  private timer = 0;
  /** Nothing after a failure, so that the same text is asked again. */
  private searched: string | undefined = '';
  /** Counts what the user has done: a reply that comes after the next step draws nothing. */
  private step = 0;

  constructor(private form: Form) {
    this.column = { ...form.current };
    ({ container: this.container, field: this.field } = searchBox());
    this.field.attr({ autocomplete: 'off', 'aria-label': null }).on('keyup change input', () => this.typed());
    const create = isOn(this.column.join_create_new) && this.createButton('vrel-form-join-new button-white', 'new');
    this.container.addClass('vrel-form-join').append(create || [], this.list);
    whenRemoved(this.container, () => this.clear());

    const value = form.helpers.getVal();
    if (value && !sameId(value, 0)) this.showStored(value);
  }

  private typed(): void {
    clearTimeout(this.timer);
    if (this.field.val()) this.timer = window.setTimeout(() => this.search(), PAUSE);
    else if (this.searched !== '') this.clear();
  }

  private search(): void {
    const text = String(this.field.val());
    if (text === this.searched) return;
    const isNewest = this.clear();
    this.searched = text;
    this.list.empty().append(placeholder(1));
    searchRows(this.form, this.column, text, {
      answered: (table) => {
        if (!isNewest()) return;
        this.structure = table?.[1];
        this.showRows(table?.[0] ?? {});
      },
      failed: () => {
        if (!isNewest()) return;
        this.searched = undefined;
        const retry = btn('button-white button-small', label('retry'), () => this.search());
        this.showNote('search_failed', retry).attr('role', 'alert');
      },
    });
  }

  /** Ends whatever search is under way. Returns the test for whether nothing else has happened since. */
  private clear(): () => boolean {
    clearTimeout(this.timer);
    this.list.empty();
    this.searched = '';
    const step = ++this.step;
    return () => step === this.step;
  }

  private showRows(rows: Rows): void {
    const look = this.look();
    const entries = Object.entries(rows).map(([id, row]) => this.choice(look, id, row, () => this.choose(id, row)));
    const mayCreate = isOn(this.column.join_create_new);
    sayHits(entries.length);
    if (entries.length) this.list.empty().append(entries);
    else this.showNote('no_results', mayCreate && this.createButton('button-no-bg button-small error-blue', 'create'));
  }

  private showNote(key: string, button: Content): JQuery {
    const note = div('vrel-form-join-note', [div('', label(key)), button]);
    return note.appendTo(this.list.empty());
  }

  private choice(look: Look, id: unknown, row: CachedRow, choose: () => void): JQuery {
    const button = btn('button-white button-small', label('choose'), () => {
      choose();
      dropSecondPress(); // "Change" comes to stand there
      this.selected.children('.kesto-btn').trigger('focus');
    });
    return drawEntry(look, 'vrel-form-join-search-result-entry onHover', id, row, button);
  }

  private choose(id: unknown, row: CachedRow): void {
    const kept = own(row, this.column.join_return_column);
    this.select(isUnset(kept) ? id : kept, row);
    this.form.helpers.changed(this.container);
  }

  /** The value is there from the start, whatever becomes of the request: its row only brings the words. */
  private showStored(value: unknown): void {
    const { join_to, join_return_column } = this.column;
    const cached = joinedRow(this.column, value, rowsOf(join_to));
    this.select(value, cached ?? {});
    if (cached && this.record() && loadedTable(join_to)) return;

    const { step } = this;
    const end = (table?: CachedTable): void => {
      const row = joinedRow(this.column, value, table?.[0]);
      if (step !== this.step || (cached && !row)) return;
      if (row) this.structure = table?.[1];
      this.select(value, row ?? this.copies());
    };
    fetchRow(this.form, this.column, join_return_column || 'id', value, { answered: end, failed: () => end() });
  }

  private source(): string {
    return this.column.join_saved_source || this.form.args.orm_name || '';
  }

  /** The edited one: a new record may come with the id of a row from which it was opened. */
  private record(): CachedRow | undefined {
    return this.form.isEdit ? findRow(this.source(), this.form.args.edit_id) : undefined;
  }

  /** What the edited record knows of the joined row. The columns of its own form say nothing about that. */
  private copies(): CachedRow {
    const fields = this.hasCopies() ? Object.entries(this.record() ?? {}) : [];
    return Object.fromEntries(fields.filter(([field]) => !hasOwn(this.columnsOfRecord(), field)));
  }

  /** Copies go by their table or its alias: where two columns share that, they may be of the other one's row. */
  private hasCopies(): boolean {
    const block = blockOf(this.container);
    return !!block && depthOf(block) === 1 && joinsLike(this.column, this.columnsOfRecord()) <= 1;
  }

  private columnsOfRecord(): Columns {
    return { ...own(localForms, this.form.args.orm_name ?? '')?.struct, ...this.form.cols };
  }

  private select(value: unknown, row: CachedRow): void {
    this.clear();
    this.field.val('');
    const change = btn('button-white button-small', label('change'), () => this.unselect(value, row));
    this.selected.remove();
    this.selected = drawEntry(this.look(), SELECTED, value, row, change);
    this.selected.attr({ 'data-value': String(value), tabindex: -1 }).insertBefore(this.list);
    this.container.addClass('is-chosen').attr('tabindex', -1);
  }

  /** The row stays at hand, for whoever has pressed by mistake. */
  private unselect(value: unknown, row: CachedRow): void {
    this.clear();
    this.selected.remove();
    this.container.removeClass('is-chosen');
    const again = (): void => {
      this.select(value, row);
      this.form.helpers.changed(this.container);
    };
    this.list.append(this.choice(this.look(), value, row, again));
    dropSecondPress();
    this.field.trigger('focus');
    this.form.helpers.changed(this.container);
  }

  private look(): Look {
    const structure = this.structure ?? loadedTable(this.column.join_to)?.[1];
    return { column: this.column, structure, cells: new vrel.qable.init() };
  }

  private createButton(classes: string, key: string): JQuery {
    const { join_to, join_create_new_put } = this.column;
    const putText = (other: Form): void => {
      const block = join_create_new_put && findBlock(other, join_create_new_put);
      if (block) $(block).find('input').val(String(this.field.val())).trigger('change');
    };
    const open = (): void => vrel.orm.new(join_to, false, '', '', '', putText, (reply) => this.takeCreated(reply));
    return btn(classes, `${icon(icons.plus)} ${label(key)}`, open);
  }

  private takeCreated({ id, new_row }: any): void {
    const take = (row: CachedRow): void => {
      const copies = joinedColumns(this.column).map((key) => [copyKey(this.column, key), row[key]]);
      if (this.form.isEdit && this.hasCopies())
        changeRow(this.source(), this.form.args.edit_id, Object.fromEntries(copies));
      this.choose(id, row);
    };
    const saved = own<CachedRow>(new_row?.[0], id);
    if (saved) {
      take(saved);
      return;
    }
    // The forms of custom modules don't answer with the row.
    this.choose(id, {});
    const { step } = this;
    fetchRow(this.form, this.column, 'id', id, {
      answered: (table) => {
        const row = step === this.step && own(table?.[0], id);
        if (row) take(row);
      },
    });
  }
}
