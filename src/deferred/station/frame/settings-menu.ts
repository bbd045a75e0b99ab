import { modal } from '../../../library/ui/modal';
import { boxes } from '../../ui/dialogs/choices';

/** Offers what staff may set on this device, and what plug-ins have added. Theirs may replace one of ours. */
export function openSettingsMenu(): void {
  const { settings } = vrel.platforms.station.modules;
  const entries = {
    sound: box('play button-blue', 'station_sound', 'station_sound_text', () => settings.sound.init()),
    settings: box('settings-2 button-new-blue', 'settings', 'station_settings_desc', () => settings.general.init()),
    synchronize: box('bolt button-core', 'sync', 'station_sync_desc', () => {
      makeWait();
      vrel.app.backend_user_types.getContent();
    }),
    reload: box('default button-red', 'reload', 'station_reload_desc', () => {
      makeWait();
      location.reload();
    }),
    ...window.$KESTO_REGISTER_STATION_SETTINGS_BUTTON,
  };
  boxes(label('please_choose'), entries, true, [], true, { no_footer: true, no_fullscreen: true, width: 720 });
}

const box = (look: string, title: string, text: string, click: () => void) => ({
  icon: `kesto-icon kesto-icon-${look}`,
  title,
  text,
  clickable: true,
  click,
});

function makeWait(): void {
  modal.closeAll();
  loader.start();
}
