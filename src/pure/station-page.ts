import { isOn } from './flag';
import { parseJson } from './json';
import { isAsked } from './url-parameter';

/** Whether the page is a station's, or about to become one. The store knows it before the start has filled `app`. */
export const isStationPage = (): boolean =>
  isOn(parseJson(vrel.storage.get('app')).station_enabled) || isAsked('station') || isAsked('Station');
