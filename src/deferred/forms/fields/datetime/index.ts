import { isOn } from '../../../../pure/flag';
import { readDay } from '../../../pickers/dates/values';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { refuse } from '../../saving/errors';
import * as date from '../date';
import { textIn, textsIn, untouched } from '../date/frame';

/** A day and a time, on the clocks of the app's owner. */
export const render = (form: Form): JQuery => date.render(form, true);

export function collect(form: Form): unknown {
  const root = form.form_collect.current;
  const option = optionsOf(form, root);
  const ticked = date.tickedBox(root);
  if (ticked === 'no date') return null;
  // When the clocks go back, a text could mean either of two hours.
  if (ticked) return date.wantsSeconds(form) ? thisMinute() : time.output.date_and_time_today();

  const text = textsIn(root);
  if (!textIn(root, 'datepicker')) return '';
  if (!readDay(text)) return untouched(root) ?? text;
  // A new day has cleared the time, and would pass for midnight. Where days leave times alone, as in the filters of
  // tables, the owner has emptied it and asks after each pick.
  if (!textIn(root, 'timepicker') && !isOn(option('no_time_modification'))) refuse(form, 'time_missing');
  return date.valueFrom(form, text);
}

const thisMinute = (): string => String(Math.floor(time.timestamp.UTC() / 60) * 60);

export const defaults = { selected_is_UTC_timestamp: true, not_today: true };

export const example = '17.01.2026 12:30';
