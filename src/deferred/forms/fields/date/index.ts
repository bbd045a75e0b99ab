import { getText } from '../../../../library/core/get-text';
import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { own } from '../../../../pure/own';
import { sameId } from '../../../../pure/same-id';
import { tellHook } from '../../../expressions/hook-code';
import { datepicker } from '../../../pickers/dates';
import { addBox } from '../../../pickers/dates/holders';
import { isSeconds, readDay, writeMoment } from '../../../pickers/dates/values';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { clearErrorsAround } from '../../saving/errors';
import { touch } from '../../touched';
import { recordOf } from '../../values';
import { adopt, frame, remember, textIn, textsIn, timeOptions, untouched } from './frame';
import { dayOptions } from './limits';

/** A day, on the calendar of the app's owner. Types that build on it add a time. */
export function render(form: Form, withTime?: unknown): JQuery {
  const option = optionsOf(form);
  const value = form.helpers.getVal();
  const isMoment = isOn(option('selected_is_UTC_timestamp')) && !String(value).includes('.');
  const [onClick, noTitle, tellsAlways] = ['onClick', 'noTitle', 'trigger_change_always'].map(option);
  const holder = (name: string): JQuery => div(isOn(noTitle) ? `${name} no-title` : name);
  const container = frame(holder('datepicker-holder'), isOn(withTime) && holder('timepicker-holder'));

  // What the pickers settle among themselves while they are built is nobody's change.
  let told: string | undefined;
  const onSet = (): void => {
    if (told === undefined) return;
    touch(container); // the day that was proposed for none may be the one that is meant
    if (told === textsIn(container) && !isOn(tellsAlways)) return;
    told = textsIn(container);
    form.helpers.changed(container);
    tellHook(onClick);
  };
  const options = {
    ...dayOptions(form),
    ...timeOptions(form),
    selected: Number(value) === 0 ? '' : value,
    selected_is_UTC_timestamp: isMoment,
    no_time_modification: option('no_time_modification'),
    noTitle,
    onSet,
  };
  datepicker.date(isOn(withTime), random.string(8), options, container);
  told = textsIn(container);
  // A default may be this very moment, but a day begins at midnight.
  if (isOn(withTime) || value === own(recordOf(form), form.current.col ?? '')) remember(container, value);
  addAlternative(form, container, value);
  return adopt(form, container);
}

/** The box for "now" or for "no date". */
function addAlternative(form: Form, container: JQuery, value: unknown): void {
  const option = optionsOf(form);
  const [allowsNow, allowsNone] = ['allow_now', 'allow_no_date'].map(option).map(isOn);
  if (!allowsNow && !allowsNone) return;
  const marks = { 'data-allow-now': Number(allowsNow), 'data-allow-no-date': Number(allowsNone) };
  container.prepend(div('checkable-holder block w-100 pointer', '', marks));
  const ownText = getText(option(allowsNow ? 'now_label' : 'no_date_label') || '');
  const box = addBox(container, ownText || label(allowsNow ? 'request_for_now' : 'no_date'));

  const isDefault = isOn(option('default_now')) || isOn(option('default_no_date'));
  const isNone = allowsNone && (value === null || holdsNone(form));
  if (isNone || (isDefault && (!value || value === '0'))) box.trigger('click');
  box.on('click', () => clearErrorsAround(form, box));
}

/** "No date" reaches the servers as an empty text, and comes back as that or as 0. */
function holdsNone(form: Form): boolean {
  const stored = own(recordOf(form), form.current.col ?? '');
  return form.isEdit && (stored === '' || sameId(stored, 0));
}

export function collect(form: Form): unknown {
  const root = form.form_collect.current;
  const ticked = tickedBox(root);
  if (ticked) return ticked === 'now' ? dateToTimestamp(form, time.output.date_today()) : null;
  const day = textIn(root, 'datepicker');
  return readDay(day) ? valueFrom(form, day) : (untouched(root) ?? day);
}

export function tickedBox(root: JQuery): 'now' | 'no date' | undefined {
  const holder = root[0].querySelector('.checkable-holder.checked');
  if (!holder) return undefined;
  return isOn(holder.getAttribute('data-allow-no-date')) ? 'no date' : 'now';
}

/** A stored moment has more than its text shows, such as seconds, and stays as it is until somebody picks another. */
export function valueFrom(form: Form, text: string): unknown {
  const [value, stored] = [dateToTimestamp(form, text), untouched(form.form_collect.current)];
  return value !== text && isSeconds(stored) && writeMoment(stored).startsWith(text) ? String(stored) : value;
}

/** The Unix time of a text, where the column that is being read wants one. A text that is no date stays. */
export function dateToTimestamp(form: Form, text: unknown): unknown {
  return wantsSeconds(form) && readDay(text) ? time.date.convert.fromDate.toTimestamp(String(text)) : text;
}

export const wantsSeconds = (form: Form): boolean =>
  isOn(form.helpers.getOption(form.form_collect.current, 'return_UTC_timestamp'));

export const defaults = { selected_is_UTC_timestamp: true };

export const example = '17.01.2026';
