import { deepMerge, isRecord } from '../../pure/deep-merge';
import { own } from '../../pure/own';
import { set } from '../content/view/observe';
import { vue } from '../content/view/vue';
import { isGroupApp } from '../core/running-app';

/** What the shown store has in place of the app's own settings. */
export function changesOfStore(): Record<string, any> | undefined {
  const store = loc?.cms_stores_id;
  if (!store || Number(store) === 1) return undefined;
  return own<any>(whitelabel.data?.settings?.global_settings?.__STORES__, store);
}

/** The settings as the shown store has them. The app's own stay as they came: another store may be next. */
function settingsOfStore(): Record<string, any> {
  return { ...whitelabel.data?.settings?.global_settings, ...changesOfStore() };
}

/** Publishes the settings that the whole app reads. */
export function writeSettings(): void {
  vrel.try(() => replaceSettings(settingsOfStore()));
}

/** `global_settings` stays the same record, which instances hold. It gets copies: later changes must not reach what is stored. */
export function replaceSettings(settings: Record<string, any> | undefined): void {
  const copy: Record<string, any> = deepMerge({}, settings);
  // The writer would take them for rows, and leave in them what the settings before have put there.
  for (const [name, value] of Object.entries(copy)) if (isRecord(value)) set(global_settings, name, value);
  vue.write_entity({ global_settings: copy }, 'global_settings', '', 'global_settings');
}

/** A setting of the app; false while there are none. */
export function getSetting(name: string): any {
  const settings = whitelabel.data?.settings;
  if (!settings) return false;
  return settings[name] || (name === 'qk_hotelgroup' ? Number(isGroupApp()) : settings[name]);
}
