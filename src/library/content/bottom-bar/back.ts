import { isOn } from '../../../pure/flag';
import { getUrlParameter } from '../../../pure/url-parameter';
import type { Settings } from '../../../types/settings';
import { isPublicViewActive, isWhiteLabelActive, isWhiteLabelApp, leadsOutOfView } from '../../core/running-app';
import { stayHere } from '../../core/trip';
import { openDialogs } from '../../ui/modal/stack';
import { swiper } from '../../ui/pages';
import { resetLocalCache } from '../cache/reset';
import { temp } from '../renderer/state';
import { entryTemplate, wordOf } from './entry';

export const backTemplate = entryTemplate('back', 'kesto-icon kesto-icon-back', "'in-header': back_isInHeader()");

/** The way back out of a view, or out of what a guest came to with a login. Within the app the header leads back. */
export const back = {
  back_getText: (): string => wordOf('back', { zh: '返回', ar: 'عودة', ja: '戻る', ru: 'Назад' }),

  back_condition(settings: Settings): boolean {
    if (globalThis.$BACK_FUNCTION || leadsOutOfView()) return true;
    const isStationApp = isOn(whitelabel.data?.settings?.qk_app_type);
    return !isStationApp && !isOn(settings.mod_social_checkin) && login.isLoggedIn();
  },

  /** The header offers the same way, and one Back is enough. The entry stays for the device's back button. */
  back_isInHeader: (): boolean =>
    leadsOutOfView() && !globalThis.$BACK_FUNCTION && getUrlParameter('no-header') === undefined,

  click_back(): void {
    const goBack = globalThis.$BACK_FUNCTION;
    const isVisiting = isPublicViewActive();
    if (openDialogs().length) return;
    stayHere();
    if (mySwiper && mySwiper.activeIndex > 0) mySwiper.slidePrev();
    else if (goBack) {
      delete globalThis.$BACK_FUNCTION;
      goBack();
      temp.bar_instance?.$forceUpdate(); // the entry may have led nowhere else
    } else if (hotel && isWhiteLabelApp() && !isVisiting) {
      if (isWhiteLabelActive()) openLogin();
      else openStartView();
    } else if (isVisiting) vrel.app.isApp();
  },
};

/** From the content of a login to what every guest of the app sees. */
function openStartView(): void {
  swiper.delete_all();
  resetLocalCache({ all: true });
  vrel.app.initApp({ try_live_version: true });
}

/** And from there to the content of the login. */
function openLogin(): void {
  $('.main').removeClass('hotels');
  swiper.delete_all(true);
  vrel.whitelabel.active = false;
  vrel.app.initPlatform(true);
  setTimeout(() => vrel.platforms.groupapp.steps.init_global_settings(), 50);
}
