import { isOn } from '../../../pure/flag';
import { modal } from '../../ui/modal';
import { barDialogs } from '../../ui/modal/stack';
import { barMethods } from '../bars/bar-methods';
import { setActive } from './active-entry';
import { back, backTemplate } from './back';
import { openBarModal } from './bar-modal';
import { checkin, loginTemplate } from './login';

/** What the bar's bindings and its entries call. Dialogs of the customer's account use them too. */
const methods = {
  ...barMethods,

  isHidden: (state: { station_enabled?: boolean }): boolean =>
    state.station_enabled === true || isOn(global_settings.disable_bottom_bar),
  isTextVisible: (): boolean => isOn(global_settings.bottom_bar_show_text),
  /** Style sheets share out the width. */
  getWidth: (): string => '',
  /** The owner's colour for icons and words, unless nobody could read it on this bar. */
  getIconColor: (): string => 'var(--on-bar)',

  modal: openBarModal,
  setActive,
  closeAll(success?: boolean): void {
    const dialogs = barDialogs();
    modal.close(
      dialogs.get().map((dialog) => $(dialog)),
      success,
    );
  },
};

export const bottomBar = {
  templates: { _all: {}, back: backTemplate, checkin: loginTemplate },
  /** Plug-ins may set `onEditCallback` while the customer edits the profile. */
  methods: { _all: methods, back, checkin, profile: { onEditCallback: null as (() => void) | null } },
};
