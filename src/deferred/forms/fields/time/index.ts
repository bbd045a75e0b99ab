import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { datepicker } from '../../../pickers/dates';
import { isSeconds, MIDNIGHT, readTime, writeTime } from '../../../pickers/dates/values';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { adopt, frame, remember, textIn, timeOptions, untouched } from '../date/frame';

/** A time of day. One that is stored in UTC is shown on the clock of the device. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const container = frame(div('timepicker-holder'));
  const value = form.helpers.getVal();
  const inUtc = isOn(option('convert_selected_to_UTC')) ? clockOf(value) : undefined;
  const options = {
    ...timeOptions(form),
    selected: inUtc ? today(time.date.convert.fromDate.fromUTC.toTimezoneDate, inUtc) : value,
    selected_is_UTC_timestamp: option('selected_is_UTC_timestamp'),
    selected_is_seconds: option('selected_is_seconds'),
    when_0_return_24: option('when_0_return_24'),
    disable: option('disable'),
    onSet: () => form.helpers.changed(container),
  };
  datepicker.time(false, random.string(8), options, container);
  remember(container, inUtc);
  return adopt(form, container);
}

export function collect(form: Form): string | number {
  const root = form.form_collect.current;
  const option = optionsOf(form, root);
  const shown = textIn(root, 'timepicker');
  if (readTime(shown) === undefined) return shown;

  let clock = shown === '00:00' && isOn(option('when_0_return_24')) ? '24:00' : shown;
  // Around a day on which the clocks change, the way there and back may end an hour off.
  if (isOn(option('convert_selected_to_UTC')))
    clock = untouched(root) ?? today(time.date.convert.fromDate.fromTimezoneDate.toUTCDate, clock);
  return isOn(option('selected_is_seconds')) ? time.clock.convert.toSeconds(clock) : clock;
}

/** Times are stored as they are written, or as seconds. */
function clockOf(value: unknown): string | undefined {
  if (isSeconds(value)) return writeTime(Math.floor(Number(value) / 60) % MIDNIGHT);
  return readTime(String(value)) === undefined ? undefined : String(value);
}

/** How far a zone is from UTC depends on the day. */
const today = (convert: (text: string) => string, clock: string): string =>
  convert(`${time.output.date_today()} ${clock}`).split(' ')[1];

export const defaults = {
  selected_is_UTC_timestamp: true,
  selected_is_seconds: false,
  not_today: true,
  when_0_return_24: false,
};

export const example = '12:30';
