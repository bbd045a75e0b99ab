import { expect, test } from 'vitest';
import { startStation } from '../../../../journeys/support/unit/station-frame';
import { setSwitches } from './switches';

test('a tab follows the switches of another, and its stored record does not undo them', () => {
  startStation();
  vrel.storage.set('station_switches', '{"station_sound":false}');
  window.dispatchEvent(new StorageEvent('storage', { key: 'station_switches' }));
  expect([app.station_sound, app.station_alert]).toEqual([false, true]);

  setSwitches({ station_alert: false });
  Object.assign(app, { station_sound: true, station_alert: true }); // as a reload finds the record of a sleeping tab
  startStation();
  expect([app.station_sound, app.station_alert]).toEqual([false, false]);
});
