import { appRecord } from '../../../library/core/app-record';
import { ask } from '../../../library/server/ask';
import { isRecord } from '../../../pure/deep-merge';
import { RECEPTION_STATION } from '../../../pure/deployment';
import { isOff, isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { sameId } from '../../../pure/same-id';

/** What the servers allow this station, and what they keep for it. Both come with the content, at times as JSON text. */
export const permissions = {
  getPermission(permission: string): boolean {
    const granted = parseJson(app.station_perms);
    if (granted.perms) granted.perms = parseJson(granted.perms);
    const isReception = permission === 'perm_reception' && sameId(app.id_station, 1) && username === RECEPTION_STATION;
    return isOn(own(granted.perms, permission)) || isReception || isOn(own(granted, permission));
  },

  /** The servers got it in a form, and give it back as text: what is off must stay off. */
  getOption(option: string): any {
    const value = own<any>(stationOptions(), option);
    return !value || isOff(value) || value === 'false' ? false : value;
  },

  /** The option holds on this device at once, whatever the server will say. For plug-ins. */
  setOption(option: string, value: unknown, callback?: (() => void) | Unset): void {
    stationOptions()[option] = value;
    appRecord.save(true);
    ask({ target: 'Station/Options/Set', fields: { key: option, val: value } });
    if (callback) callback();
  },
};

/** As a record: servers write one without entries as a list, which would be stored without what is added to it. */
export function stationOptions(): Record<string, any> {
  if (!isRecord(app.station_opts)) app.station_opts = { ...parseJson(app.station_opts) };
  return app.station_opts;
}
