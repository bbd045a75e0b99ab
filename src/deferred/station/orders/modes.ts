import { storage } from '../../../library/core/storage';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isAsked, isPresent } from '../../../pure/url-parameter';

/** Another page shows the station in a frame, for one order. */
export const isEmbedded = (): boolean => isPresent('sales_id');

export const isStationEnabled = (): boolean =>
  isOn(parseJson(storage.get('app')).station_enabled) || isAsked('station') || isAsked('Station');
