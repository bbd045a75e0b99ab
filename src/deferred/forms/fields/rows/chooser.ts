import { getText } from '../../../../library/core/get-text';
import { asButton } from '../../../../library/ui/elements/as-button';
import { box } from '../../../../library/ui/elements/display/tiles';
import { div } from '../../../../library/ui/elements/element';
import { icons } from '../../../../library/ui/icons/icons';
import { modal } from '../../../../library/ui/modal';
import { isOn } from '../../../../pure/flag';
import { whenRemoved } from '../../../ui/when-removed';
import { type Choices, choiceTitle, type KeyedChoice, offeredFor } from './choices';

interface Owner {
  take(entry: JQuery, leaf: KeyedChoice): void;
  /** All dialogs are closed, with or without a choice for this entry. */
  done(entry: JQuery): void;
}

/** Asks what a row is to take, a dialog for each level of choices. A level with one choice asks nothing. */
export class Chooser {
  #dialogs = new Set<JQuery>();
  #asking = new Set<JQuery>();
  #owner: Owner;

  constructor(owner: Owner) {
    this.#owner = owner;
  }

  /** With `waits`, a dialog comes only after the running task, which may open that of the form itself. */
  ask(entry: JQuery, level?: Choices, waits = false): void {
    const offered = offeredFor(entry, level);
    this.#asking.add(entry);
    if (offered.length === 1) this.#choose(entry, offered[0], waits);
    else if (waits) queueMicrotask(() => this.#asking.has(entry) && this.#open(entry, offered));
    else this.#open(entry, offered);
  }

  close(): void {
    modal.close([...this.#dialogs].reverse(), true);
    for (const entry of this.#asking) this.#owner.done(entry);
    this.#asking.clear();
  }

  #choose(entry: JQuery, [key, choice]: KeyedChoice, waits = false): void {
    if (!choice.data) {
      this.ask(entry, choice.values, waits);
      return;
    }
    this.#owner.take(entry, [key, choice]);
    this.close();
  }

  #open(entry: JQuery, offered: KeyedChoice[]): void {
    // On a phone a dialog can still be tapped while it leaves.
    const tiles = offered.map((one) =>
      tileOf(one).on('click', () => this.#dialogs.has(dialog) && this.#choose(entry, one)),
    );
    const content = div('rows-choices', tiles.length ? tiles : label('rows_nothing_to_add'));
    const dialog: JQuery = modal.new(label('please_choose'), content, true);
    const closed = (): void => {
      if (this.#dialogs.delete(dialog) && !this.#dialogs.size) this.close();
    };
    this.#dialogs.add(dialog.on('close', closed));
    whenRemoved(dialog, closed);
  }
}

function tileOf([key, choice]: KeyedChoice): JQuery {
  const title = choiceTitle([key, choice]);
  const element = asButton(div('kesto-block clickable'));
  if (isOn(choice.no_btn)) return element.attr('aria-label', title);
  const helper = getText(choice.helper || `${key}_helper`, true);
  // Few choices have words under that key, and the key itself tells nobody anything.
  const text = [helper === `${key}_helper` ? '' : helper, choice.btn_html ? div('', choice.btn_html) : ''];
  const tile = box(choice.btn_icon || icons.add, title, text);
  return element.append(tile.attr('data-expandable', choice.data ? null : 1));
}
