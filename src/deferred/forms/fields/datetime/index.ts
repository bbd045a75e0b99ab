import { isOn } from '../../../../pure/flag';
import { isSeconds, writeMoment } from '../../../pickers/dates/values';
import type { Form } from '../../form';
import * as date from '../date';
import { textIn } from '../date/frame';

/** A day and a time, on the clocks of the app's owner. */
export const render = (form: Form): JQuery => date.render(form, true);

export function collect(form: Form): unknown {
  const root = form.form_collect.current;
  const isSet = (key: string): boolean => isOn(form.helpers.getOption(root, key));
  const ticked = date.tickedBox(root);
  if (ticked) return ticked === 'now' ? date.dateToTimestamp(form, time.output.date_and_time_today()) : null;

  const [day, clock] = [textIn(root, 'datepicker'), textIn(root, 'timepicker')];
  if (!day) return '';
  // A new day has cleared the time, and would pass for midnight. Where days leave times alone, as in the filters of
  // tables, the owner has emptied it and asks after each pick.
  if (!clock && !isSet('no_time_modification') && !isOn(form.args.disable_validations))
    form.errors.push({ ele: root, errors: ['time_missing'] });

  const text = `${day} ${clock}`.trim();
  // The text knows no seconds, nor which of two hours is meant in the night when the clocks go back.
  const stored = root.find('.vrel-form-dates').data('stored');
  if (isSet('return_UTC_timestamp') && isSeconds(stored) && writeMoment(stored) === text) return String(stored);
  return date.dateToTimestamp(form, text);
}

export const example = '17.01.2026 12:30';
