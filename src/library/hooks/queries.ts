import { isOn } from '../../pure/flag';
import { own } from '../../pure/own';
import { guarded } from '../../pure/run-all';

/** What the app and its plug-ins want to know of each other. */
export const queries = {
  /** A setting that the platform's side of a plug-in delivers with the content; false when there are none at all. */
  kesto_get_static_setting(name: string): any {
    const settings = localCache.__STATIC_SETTINGS__;
    return settings ? own(settings, name) : false;
  },

  kesto_is_profile_edit_allowed(): boolean {
    if (isOn(global_settings.appflow_disable_profile_changes)) return false;
    return Object.entries(window.$KESTO_REGISTER_EDIT_PROFILE_CONDITION ?? {}).every(([name, condition]) => {
      const answer = guarded(condition);
      console.warn(`May the profile be edited? ${name}:`, answer);
      return answer !== false;
    });
  },
};
