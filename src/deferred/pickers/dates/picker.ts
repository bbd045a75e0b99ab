import { div, newElement } from '../../../library/ui/elements/element';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { guarded, runAll } from '../../../pure/run-all';
import type { PickerOptions } from './options';
import { Panel, type View } from './panel';

/** What tells a picker of days from one of times. */
export interface Kind<Value> {
  name: 'datepicker' | 'timepicker';
  read(written: unknown): Value | undefined;
  write(value: Value): string;
  draw(picker: Picker<Value>): View;
}

interface Limits<Value> {
  min?: Value;
  max?: Value;
}

let count = 0;

/**
 * An input and its panel. The input's text is the only state, as callers write straight into it: the panel is drawn
 * from it each time that it opens.
 */
export class Picker<Value> {
  readonly input: JQuery;
  limits: Limits<Value> = {};
  /** The text that it began with for lack of a stored one. */
  proposal?: string;
  /** Brings the other inputs of the group into line with a choice. */
  onChoice = (_value: Value): void => {};
  private readonly panel: Panel;

  constructor(
    readonly kind: Kind<Value>,
    readonly title: string,
    identification: string,
    readonly options: PickerOptions,
  ) {
    this.input = newElement('input', '', kind.name, {
      type: 'text',
      id: `picker-${++count}`,
      identification,
      // Keeps the keyboard of a phone away.
      readonly: true,
      role: 'combobox',
      'aria-haspopup': 'dialog',
      'aria-expanded': false,
      'aria-label': div('', title).text(),
      ...(options.required ? { required: true, validate: 'one_char' } : {}),
      ...(!isUnset(options.dest) && { dest: options.dest }),
    }).data('picker', this);
    this.panel = new Panel(this.input, kind.name, () => kind.draw(this));
  }

  get text(): string {
    return String(this.input.val());
  }

  get value(): Value | undefined {
    return this.kind.read(this.text);
  }

  putInto(holder: JQuery): void {
    const { noLabel, noTitle, show_always } = this.options;
    const hasLabel = !isOn(noLabel) && !isOn(noTitle);
    if (hasLabel) holder.append(newElement('label', this.title, 'picker-label', { for: this.input[0].id }));
    holder.append(div('picker-icon'), this.input);
    if (!isOn(show_always)) return;
    holder.addClass('show-always');
    this.panel.showAlways();
  }

  open(): void {
    this.panel.open();
  }

  close(): void {
    this.panel.close();
  }

  /** Chooses a value, as a click on it does. */
  select(value: Value): void {
    this.input.val(this.kind.write(value)).removeClass('validationFailed');
    this.panel.close();
    guarded(() => this.onChoice(value));
    this.report();
  }

  /** Sets the limits that are named; `undefined` lifts one. */
  restrict(limits: Limits<Value>, clears = false): void {
    Object.assign(this.limits, limits);
    if (clears) this.input.val('');
    this.report();
  }

  /** The pickers of a kind that share this one's identification, in the order of the page. */
  group<Other>(name: Kind<Other>['name']): Picker<Other>[] {
    const identification = this.input.attr('identification');
    // A form keeps the tabs that aren't open outside the page.
    const root = this.input[0].getRootNode() as Element;
    return pickersIn<Other>($(root), name).filter(({ input }) => input.attr('identification') === identification);
  }

  private report(): void {
    this.panel.redraw();
    raiseKeyUp(this.input);
    runAll([this.options.onSet]);
  }
}

export function pickersIn<Value>(container: JQuery<Element>, name: Kind<Value>['name']): Picker<Value>[] {
  return Array.from(container.find(`input.${name}`), (input) => $(input).data('picker')).filter(Boolean);
}

/** Callers listen to these inputs as to typed ones. A native event also reaches the listeners that `$` doesn't know. */
export function raiseKeyUp(inputs: JQuery): void {
  for (const input of inputs.get()) input.dispatchEvent(new KeyboardEvent('keyup', { bubbles: true }));
}
