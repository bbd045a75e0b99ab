import { clock, decimal } from './clock';
import { date, WEEKDAYS } from './date';
import { duration } from './duration';
import { output } from './output';
import { timestamp } from './timestamp';
import { deviceZone } from './zone';

/** Every date and time conversion of the app. Moments are Unix seconds; `timezone` is the zone of the app's owner. */
export const time = {
  weekdays: WEEKDAYS,
  timestamp,
  clock,
  decimal,
  seconds: duration,
  output,
  date,
  timezone: { getBrowserTimezone: deviceZone },
};
