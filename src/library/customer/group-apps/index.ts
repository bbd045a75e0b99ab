import { isGroupApp, isGroupAppAndActive } from '../../core/running-app';
import { GroupList } from './list';
import { init_global_settings } from './settings';

/** Apps whose members are apps themselves. */
export const groupapp = {
  steps: {
    /** The open list of members. */
    app: null as GroupList | null,
    init: GroupList,
    init_global_settings,
    set_global_settings: (): void => init_global_settings(),
  },
  helpers: { isGroupApp, isGroupAppAndActive },
};
