import type { Settings } from '../../../types/settings';
import { isPublicViewActive, leadsOutOfView } from '../../core/running-app';
import { stayHere } from '../../core/trip';
import { firebase } from '../../identity/firebase';
import { part } from '../../ui/elements/part';
import { barMethods } from '../bars/bar-methods';
import { entryOf } from '../renderer/template';
import { openEntryMenu } from './entry-menu';
import { getLogo } from './logo';
import { headerTemplate } from './template';

/** What the bindings of the header call. The instance holds the settings, and what is open. */
const methods = {
  ...barMethods,

  click_menu: (): void => sidebar.open(),

  getLogo,
  click_clickLogo(): void {
    mySwiper?.slidePrev();
  },

  getProfile(): string {
    const { auth } = firebase;
    const photo = auth.isRealUser() && auth.user?.photoURL;
    const symbol = part('i', 'icon_profile', { class: 'ion-android-contact' });
    const shown = photo ? part('div', 'profile_photo', {}, $('<img alt="">').attr('src', photo)) : symbol;
    return shown[0].outerHTML;
  },
  click_clickProfileIcon: openEntryMenu,

  isBackRequired(): boolean {
    return leadsOutOfView() || (mySwiper?.activeIndex ?? 0) > 0;
  },

  getHeaderStyle: (): string | undefined => global_settings.top_bar_style,
  getWidth: (): string => 'auto',
  getMenuContainerWidth: (): string => percent('top_bar_left_size'),
  getLogoContainerWidth: (): string => percent('top_bar_middle_size'),
  getIconContainerWidth: (): string => percent('top_bar_right_size'),
};

const percent = (setting: keyof Settings): string => (global_settings[setting] ? `${global_settings[setting]}%` : '');

/** From the first page of another app's view the way back leads to the app's own start. */
function back(): void {
  stayHere();
  if (mySwiper && mySwiper.activeIndex > 0) mySwiper.slidePrev();
  else if (isPublicViewActive()) vrel.app.isApp();
}

export const header = {
  templates: { headers: entryOf(headerTemplate) },
  methods: { _all: methods },
  bindings: { headers: { MOBILE: { back } } },
};
