import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { addDate } from './date-input';
import { addBox, getHolders } from './holders';
import type { PickerOptions } from './options';
import { type Picker, pickersIn } from './picker';
import { proposals } from './proposals';
import { addTime } from './time-input';
import type { Day, Minutes } from './values';

/** Inputs that share it keep each other in line. */
type Identification = string | number | Unset;
type Range = [from: Picker<Day>, until: Picker<Day>, fromTime?: Picker<Minutes>, untilTime?: Picker<Minutes>];

const orRandom = (identification: Identification): string => String(identification || random.string(8));

/**
 * Fills the holders of a container with inputs for days ("17.01.2026") and times ("09:30"). Callers read and write their
 * texts, and hear of changes by `keyup` and `onSet`. Today and now are those of the app's owner.
 */
export const datepicker = {
  getHolders,
  options: proposals,

  date(
    withTime: unknown,
    identification: Identification,
    options: PickerOptions,
    container: JQuery,
    range?: unknown,
  ): JQuery {
    addDate(container, orRandom(identification), options, { withTime: isOn(withTime), isStart: isOn(range) });
    return container;
  },

  time(isStart: unknown, identification: Identification, options: PickerOptions | Unset, container: JQuery): JQuery {
    addTime(container, orRandom(identification), options || {}, isOn(isStart));
    return container;
  },

  /** A range of two dates, which may begin in the past. For plug-ins. */
  from_until(withTime: unknown, identification: Identification, options: PickerOptions, container: JQuery): Range {
    Object.assign(options, { allow_all_dates: true, from_till: true });
    datepicker.date(withTime, identification, options, container, true);
    const dates = pickersIn<Day>(container, 'datepicker');
    const times = isOn(withTime) ? pickersIn<Minutes>(container, 'timepicker') : [];
    return [dates[0], dates[dates.length - 1], times[0], times[times.length - 1]];
  },

  /** The switch "Request for now". For plug-ins. */
  nowBtn(container: JQuery): void {
    addBox(container, label('request_for_now'));
  },

  /** Presses that switch, as a user would. For plug-ins. */
  clickNowBtn(container: JQuery): void {
    container.find('div.checkable').trigger('click');
  },
};
