import { box, type Text } from '../../../library/ui/elements/display/tiles';
import { type Attributes, div, hintAttributes } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';

type NewEntry = (
  title: Text,
  value: string | number,
  active?: unknown,
  text?: Text,
  onChange?: (() => void) | Unset,
) => JQuery;

interface Checklist {
  container: JQuery;
  new: NewEntry;
  /** The values of all checked entries, in page order. */
  collect(): string[];
}

/** A list in which several entries can be checked, one by one or all at once. */
export function checklist(
  attributes?: Attributes,
  sortable?: unknown,
  checkedIcon?: string | Unset,
  uncheckedIcon?: string | Unset,
): Checklist {
  const iconFor = (isChecked: boolean): string =>
    isChecked ? checkedIcon || icons.checkbox_checked : uncheckedIcon || `${icons.checkbox} error-grey`;
  const setIcon = (tile: JQuery, classes: string): void =>
    void tile.children('.kesto-ele-box-icon').html(icon(classes));

  const entries = div('kesto-ele-checklist-entries');
  const withState = (isChecked: boolean): JQuery => entries.children(`[data-active="${Number(isChecked)}"]`);
  const all = box(icons.checkbox, label('check_all'), '', () => {
    const checks = all.hasClass('inactive') || !withState(true).length;
    all.toggleClass('inactive', !checks);
    setIcon(all, checks ? iconFor(true) : `${iconFor(false)} error-grey`);
    withState(!checks).trigger('click');
  });
  const container = div('kesto-block kesto-ele-checklist', [
    div('kesto-ele-checklist-head', all.addClass('thin')),
    entries,
  ]);

  return {
    container: hintAttributes(container, attributes),
    new: (title, value, active, text, onChange) => {
      const state = (isChecked: boolean) => ({ 'data-active': Number(isChecked), 'aria-checked': String(isChecked) });
      const flip = (): void => {
        const isChecked = entry.attr('data-active') !== '1';
        setIcon(entry.attr(state(isChecked)), iconFor(isChecked));
        if (onChange) onChange();
      };
      const isChecked = isOn(active);
      const marks = { 'data-value': value, role: 'checkbox', ...state(isChecked) };
      const entry = box(iconFor(isChecked), title, text, flip).attr(marks).addClass('thin');
      return entry.toggleClass('sort', isOn(sortable)).appendTo(entries);
    },
    collect: () =>
      withState(true)
        .get()
        .map((entry) => entry.getAttribute('data-value') ?? ''),
  };
}
