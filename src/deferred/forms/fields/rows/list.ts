/*
 * Keeps the rows of one field as elements in the page, with no array beside them, so order and
 * content are read from the DOM. Choices reach a row from a stored value in `restore` or from the
 * dialogs of the chooser, and both ways end in `#take`, which puts a block into the row.
 * `storedRows` is shared with `collect`: it holds what a row was read from, and keeps a row
 * without blocks from being dropped. Until the caller sets `isBeingDrawn` to false, no change is
 * reported and new rows ask with a delay.
 */
import { getText } from '../../../../library/core/get-text';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { isUnset } from '../../../../pure/nothing';
import { hasOwn } from '../../../../pure/own';
import { itemsOf, sortByDrag } from '../../../pickers/sorting';
import { popover } from '../../../ui/popover';
import { whenRemoved } from '../../../ui/when-removed';
import type { Values } from '../../definition';
import type { Form } from '../../form';
import type { Options } from '../../options';
import { grip, settleDependencies, trashButton } from '../nesting';
import { addChoiceBlock } from './choice-block';
import { CHOICE_BLOCK, type Choices, type KeyedChoice, leavesOf, offeredFor } from './choices';
import { Chooser } from './chooser';

export const ENTRY = '.rows-entry';

/** What the record held for an entry. */
export const storedRows = new WeakMap<HTMLElement, Values>();

/** The rows of one field. Its elements are all that it knows of them. */
export class RowList {
  element = div('rows-block');
  firstButton: JQuery;
  /** What the field does by itself meanwhile is nobody's change. */
  isBeingDrawn = true;

  #form: Form;
  #option: Options;
  #tree: Choices;
  /**
   * The chooser calls `take` before `done`, so a row that got its choice already has a block when
   * `#dropIfEmpty` looks at it.
   */
  #chooser = new Chooser({
    take: (entry, leaf) => this.#choose(entry, leaf),
    done: (entry) => this.#dropIfEmpty(entry),
  });

  constructor(form: Form, option: Options, tree: Choices) {
    this.#form = form;
    this.#option = option;
    this.#tree = tree;

    const face = [icon(option('btn_icon') || ''), getText(option('btn_label'), true)];
    this.firstButton = btn(`${option('btn_class') || ''} button-bigger button-tab first-btn`, face, () => this.start());
    this.element.append(div('new-button vrel-form-entry-add', this.firstButton));
    this.element.toggleClass('grows-upwards', this.#has('put_above'));
    if (this.#has('sortable'))
      sortByDrag(this.element, { items: ENTRY, isVertical: true, onDrop: () => this.changed() });
    whenRemoved(this.element, () => this.#chooser.close());
  }

  get entries(): JQuery {
    return itemsOf(this.element, ENTRY);
  }

  /** Adds the rows of a stored value, in their order. */
  restore(value: unknown, choicesFor = (_row: Values, tree: Choices): Choices => tree): void {
    // Only the values count, so a record such as {"x": {…}, "y": null} gives rows just as an array
    // does. Unset ones are skipped and are gone at the next save.
    for (const row of Object.values<Values>(parseJson(value))) {
      if (isUnset(row)) continue;
      const entry = this.#createEntry().appendTo(this.element);
      const leaves = typeof row === 'object' ? leavesOf(row, choicesFor(row, this.#tree)) : [];
      // Set even if no leaf fits: `collect` then hands the row back as it was, and cancelling a
      // dialog doesn't drop it.
      storedRows.set(entry[0], row);
      for (const leaf of leaves) this.#take(entry, leaf, row);
      // A stored row without keys gets no note, as it has nothing to hide.
      if (!leaves.length && Object.keys(row).length) entry.append(div('rows-entry-note', label('rows_unknown_entry')));
    }
    settleDependencies(this.#form, this.element);
  }

  /** Begins a new row, which goes again if nothing is chosen for it. */
  start(): void {
    const entry = this.#createEntry();
    if (this.#has('put_above')) this.element.children('.new-button').after(entry);
    else this.element.append(entry);
    if (this.#has('one_rule')) this.firstButton.addClass('displayNone');
    // While the form is drawn the dialog waits for the running task. A tree with a single choice
    // fills the row at once either way.
    this.#chooser.ask(entry, this.#tree, this.isBeingDrawn);
  }

  changed(): void {
    if (!this.isBeingDrawn) this.#form.helpers.changed(this.element);
  }

  #has = (flag: string): boolean => isOn(this.#option(flag));

  #createEntry(): JQuery {
    const entry = div('rows-entry rules vrel-form-entry').toggleClass('is-auto-sized', this.#has('rule_auto_size'));
    const ask = (): void => this.#chooser.ask(entry, this.#tree);
    const add = btn('button-f-green button-small rows-entry-add-btn', [icon(icons.plus), label('add')], ask);
    this.#offerMore(entry.append(div('rows-entry-add', add)));
    const ownClass = this.#option('custom_rule_class');
    if (ownClass) entry.addClass(ownClass).attr('data-or', label('or'));
    if (this.#has('sortable')) entry.addClass('has-grip').append(grip(entry));
    if (this.#has('inside_sortable')) sortByDrag(entry, { items: CHOICE_BLOCK, onDrop: () => this.changed() });
    return entry;
  }

  #choose(entry: JQuery, leaf: KeyedChoice): void {
    const [, { btn_helper }] = leaf;
    if (btn_helper) popover.tip(entry, 'left', getText(btn_helper, true));
    // It takes the place of what no choice could show.
    if (entry.children('.rows-entry-note').remove().length) storedRows.delete(entry[0]);
    // `null` stands for a fresh choice, with no stored values behind it.
    this.#take(entry, leaf, null);
    settleDependencies(this.#form, entry);
    this.changed();
  }

  #take(entry: JQuery, leaf: KeyedChoice, stored: Values | null): void {
    const block = addChoiceBlock(this.#form, entry, leaf, stored);
    const removed = (): void => {
      // This must come before `#dropIfEmpty`, which spares any row that `storedRows` still knows.
      // Both count the blocks that are left, so the removed one must be out of the row by now.
      this.#forget(entry, leaf);
      settleDependencies(this.#form, entry);
      this.#offerMore(entry);
      this.#dropIfEmpty(entry);
      this.changed();
    };
    block.append(trashButton(this.#form, block, 'rule-trasher', removed));
    // The button needn't come back later: without its one block the row itself goes.
    if (this.#has('one_choice_per_rule')) entry.children('.rows-entry-add').remove();
    else this.#offerMore(entry);
  }

  /** What was stored for a choice goes with it. */
  #forget(entry: JQuery, [, { data }]: KeyedChoice): void {
    // Taking `dish` out of { dish: 'Soup', note: 'Hot', x: 1 } leaves { note: 'Hot', x: 1 }, so
    // keys that no choice knows survive as long as another block does. With the last block the
    // whole record is forgotten.
    const row = Object.entries(storedRows.get(entry[0]) ?? {}).filter(([key]) => !hasOwn(data, key));
    if (entry.children(CHOICE_BLOCK).length) storedRows.set(entry[0], Object.fromEntries(row));
    else storedRows.delete(entry[0]);
  }

  #offerMore(entry: JQuery): void {
    // What is offered depends on what the row holds, so this has to run again after each block
    // that comes or goes.
    const isComplete = this.#has('hide_add_button') || !offeredFor(entry, this.#tree).length;
    entry.children('.rows-entry-add').toggleClass('displayNone', isComplete);
  }

  /** A stored row that no choice can show isn't empty. */
  #dropIfEmpty(entry: JQuery): void {
    if (entry.children(CHOICE_BLOCK).length || storedRows.has(entry[0])) return;
    entry.remove();
    // `start` hides the button under `one_rule`. In other lists the class isn't there, and this
    // does nothing.
    this.firstButton.removeClass('displayNone');
  }
}
