import { isOn } from '../../../../pure/flag';
import { atOwner } from '../../../pickers/dates/values';
import { element } from '../../element';
import type { Form } from '../../form';
import { refuse } from '../../saving/errors';
import { isTouched, touch } from '../../touched';
import { controlHandle, designHandle } from '../design-handle';
import { lock } from '../select/lock';

const PRESET = '15.6.1990';

/** Day, month and year of birth, each from a list: a calendar would have to be leafed back for decades. */
export function render(form: Form): JQuery {
  const stored = form.helpers.getVal();
  const [day, month, year] = String(stored || PRESET)
    .split('.')
    .map((part) => Number.parseInt(part, 10));
  const parts = [
    chooser(form, 'day', 'agendaDay', choices(1, 31), day),
    chooser(form, 'month', 'month', choices(1, 12), month),
    chooser(form, 'year', 'year', choices(1900, Number.parseInt(atOwner().day, 10)), year),
  ];
  const frame = $(
    element('div', { class: 'vrel-form-birthday', role: 'group', 'aria-label': form.helpers.getLabel() }, ...parts),
  );
  if (isOn(form.current.readonly))
    for (const list of frame.addClass('is-locked').find('select')) lock(list, 'readonly');
  // Whoever was born on the preset day picks what the lists show already, which is no change.
  if (!stored) frame.on('click', 'select', () => touch(frame));
  return frame.data('stored', stored).on('change', ({ target }) => form.helpers.changed($(target)));
}

export function collect(form: Form): string | undefined {
  const root = form.form_collect.current;
  const parts = Array.from(root.find('select'), ({ value }) => value);
  const born = asDay(parts.map(Number));
  const stored = root.find('.vrel-form-birthday').data('stored');
  const isLocked = root.find('.is-locked').length > 0;
  const isUntouched = !isTouched(root, parts.join('.'));
  // What is stored stays until somebody chooses another day, whatever is wrong with it.
  if (!born && (isLocked || isUntouched)) return stored;
  // A record without a birthday keeps none. Where one is required, and for dependencies, the day shown counts as given.
  const isGiven = form.easyCollectActive || isOn(form.helpers.getOption(root, 'required'));
  if (!stored && isUntouched && !isGiven) return stored;

  const leastAge = form.helpers.getOption(root, 'min_age');
  if (!born) refuse(form, 'date');
  else if (ageOf(born) < Number.parseFloat(leastAge)) refuse(form, `text:${label('min_age')} ${leastAge}`);
  return parts.join('.');
}

export const example = '2.11.1989';

function chooser(form: Form, name: string, spoken: string, list: HTMLSelectElement, value: number): HTMLElement {
  $(list).attr({ 'aria-label': label(spoken), ...controlHandle(form, `${name}-input`, `birthday_${name}`) });
  list.value = String(value);
  return element('div', { 'data-birthday': name, ...designHandle(form, name, `birthday_${name}`) }, list);
}

const lists = new Map<string, HTMLElement>();

/** Each list is written once and then copied: the years are many. */
function choices(first: number, last: number): HTMLSelectElement {
  const numbers = (): number[] => Array.from({ length: last - first + 1 }, (_, index) => first + index);
  const option = (value: number): HTMLElement =>
    element('option', { value, 'data-value': value }, new Text(String(value)));
  const list = lists.get(`${first}-${last}`) ?? element('select', {}, ...numbers().map(option));
  lists.set(`${first}-${last}`, list);
  return list.cloneNode(true) as HTMLSelectElement;
}

/** As "1989-11-02"; nothing for a day that no calendar has, or with a part missing. */
function asDay([day, month, year]: number[]): string | undefined {
  const date = new Date(Date.UTC(year, month - 1, day));
  return day && month && year && date.getUTCDate() === day ? date.toISOString().slice(0, 10) : undefined;
}

/** In full years, by the calendar of the app's owner. */
function ageOf(born: string): number {
  const today = atOwner().day;
  const years = Number.parseInt(today, 10) - Number.parseInt(born, 10);
  return today.slice(5) < born.slice(5) ? years - 1 : years;
}
