import { own } from '../../../pure/own';

/** The settings as the shown store has them. The app's own stay as they came: another store may be next. */
export function settingsOfStore(): Record<string, any> {
  const settings = whitelabel.data?.settings?.global_settings ?? {};
  const store = loc?.cms_stores_id;
  const changes = store && Number(store) !== 1 ? own<object>(settings.__STORES__, store) : undefined;
  return { ...settings, ...changes };
}

/** Publishes the settings that the whole app reads. */
export function writeSettings(): void {
  vrel.try(() =>
    vrel.vue.write_entity({ global_settings: settingsOfStore() }, 'global_settings', '', 'global_settings'),
  );
}

/** A setting of the app; false while there are none. */
export function getSetting(name: string): any {
  const settings = whitelabel.data?.settings;
  if (!settings) return false;
  return (
    settings[name] || (name === 'qk_hotelgroup' ? Number(vrel.platforms.groupapp.helpers.isGroupApp()) : settings[name])
  );
}
