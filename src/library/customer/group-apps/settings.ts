import { deepMerge } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { sameId } from '../../../pure/same-id';
import type { Settings } from '../../../types/settings';
import { replaceSettings } from '../../apps/settings';
import { play } from '../../content/play';
import { set } from '../../content/view/observe';
import { active } from '../../core/active';
import { isGroupApp, isGroupAppAndActive, isWhiteLabelActive } from '../../core/running-app';
import { storage } from '../../core/storage';
import { shownView } from '../shown-view';

/** Switches of modules and of social functions: a group passes its own on to its member apps. */
const SHARED = /mod_|social-/;

/** Gives the app that is shown its settings, and those that the group keeps in force. */
export function init_global_settings(): void {
  const { settings } = whitelabel.data;
  if (isGroupApp()) {
    mergeSettings(settings.global_settings);
    vrel.try(() => {
      if (isGroupAppAndActive()) qk_languages = settings.qk_languages;
    });
  }
  applyData(settings?.data);
  vrel.try(() => {
    const { app: list } = vrel.platforms.groupapp.steps;
    if (!list || !isGroupAppAndActive()) return;
    list.setParent();
    play.header($('#slider'));
  });
}

function mergeSettings(group: Settings): void {
  const isAtStartView = isWhiteLabelActive();
  const isMemberOpen = !sameId(active.hotel(), 0);
  if (isAtStartView && isMemberOpen && isOn(group.qk_hotelgroup_useSubAppCD))
    replaceSettings(globalThis.pApi_currentData?.global_settings);
  else if (isAtStartView || isOn(group.qk_hotelgroup_checkedInCD)) {
    for (const [name, value] of Object.entries(deepMerge({}, group)))
      if (SHARED.test(name)) set(global_settings, name, value);
  } else replaceSettings(parseJson(storage.get('global_settings')));
}

/** Records that came with the settings. Of a group only its designs count, on its own main screen. */
function applyData(data: Record<string, Record<string, any>> | undefined): void {
  if (login.isLoggedIn() && !isWhiteLabelActive()) return;
  for (const [source, entries] of Object.entries(data ?? {})) {
    if (isGroupApp() && !(source === 'designs' && isGroupAppAndActive())) continue;
    for (const [id, value] of Object.entries(entries ?? {})) shownView.read_single_data(source, id, value);
  }
}
