import { appRecord } from '../../../library/core/app-record';
import { storage } from '../../../library/core/storage';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';

const NAMES = ['station_sound', 'station_alert', 'show_connection_details'] as const;
export type Switch = (typeof NAMES)[number];

/** Every tab stores the record `app` as a whole, so what staff have chosen is also kept apart from it. */
const KEY = 'station_switches';

export function setSwitches(chosen: Partial<Record<Switch, boolean>>): void {
  Object.assign(app, chosen);
  storage.set(KEY, JSON.stringify({ ...parseJson(storage.get(KEY)), ...chosen }));
  appRecord.save(true);
}

/** From now on this tab has the switches that were last chosen in any. */
export function followSwitches(): void {
  takeChosen();
  window.addEventListener('storage', takeOver);
}

function takeOver({ key }: StorageEvent): void {
  if (key === KEY) takeChosen();
}

function takeChosen(): void {
  const chosen = parseJson(storage.get(KEY));
  for (const name of NAMES) if (name in chosen) app[name] = isOn(chosen[name]);
}
