import { isOn } from './flag';
import { parseJson } from './json';
import { isAsked } from './url-parameter';

/** Whether the page is a station's, or about to become one. */
export const isStationPage = (): boolean => isOn(record().station_enabled) || isAsked('station') || isAsked('Station');

/** The store knows it before the start has filled `app`. Later another tab may have stored what it is itself. */
function record(): { station_enabled?: unknown } {
  return document.body.dataset.platform ? app : parseJson(vrel.storage.get('app'));
}
