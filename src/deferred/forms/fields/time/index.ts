import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { datepicker } from '../../../pickers/dates';
import { isSeconds, readTime, writeTime } from '../../../pickers/dates/values';
import type { Form } from '../../form';
import { adopt, frame, textIn, timeOptions } from '../date/frame';

/** A time of day. One that is stored in UTC is shown on the clock of the device. */
export function render(form: Form): JQuery {
  const option = (key: string) => form.helpers.getOption('', key);
  const container = frame(div('timepicker-holder'));
  let selected = form.helpers.getVal();
  const minutes = isSeconds(selected) ? Math.floor(Number(selected) / 60) % (24 * 60) : readTime(selected);
  if (isOn(option('convert_selected_to_UTC')) && minutes !== undefined) {
    const inUtc = isSeconds(selected) ? writeTime(minutes) : selected;
    selected = today(time.date.convert.fromDate.fromUTC.toTimezoneDate, inUtc);
    container.data('stored', { inUtc, shown: selected });
  }
  const options = {
    ...timeOptions(form),
    selected,
    selected_is_UTC_timestamp: option('selected_is_UTC_timestamp'),
    selected_is_seconds: option('selected_is_seconds'),
    disable: option('disable'),
    onSet: () => form.helpers.changed(container),
  };
  return adopt(form, datepicker.time(false, '', options, container));
}

export function collect(form: Form): string | number {
  const root = form.form_collect.current;
  const isSet = (key: string): boolean => isOn(form.helpers.getOption(root, key));
  const shown = textIn(root, 'timepicker');
  if (readTime(shown) === undefined) return shown;

  let clock = shown === '00:00' && isSet('when_0_return_24') ? '24:00' : shown;
  if (isSet('convert_selected_to_UTC')) {
    // Around a day on which the clocks change, the way there and back may end an hour off.
    const stored = root.find('.vrel-form-dates').data('stored');
    clock =
      stored?.shown === shown ? stored.inUtc : today(time.date.convert.fromDate.fromTimezoneDate.toUTCDate, clock);
  }
  return isSet('selected_is_seconds') ? time.clock.convert.toSeconds(clock) : clock;
}

/** How far a zone is from UTC depends on the day. */
const today = (convert: (text: string) => string, clock: string): string =>
  convert(`${time.output.date_today()} ${clock}`).split(' ')[1];

export const example = '12:30';
