import { isOn } from '../../../pure/flag';
import { entryTemplate, wordOf } from './entry';
import { closesOpened } from './second-tap';

export const loginTemplate = entryTemplate('checkin', 'kesto-icon kesto-icon-admin-user');

/** Guests log in with what their host gave them. */
export const checkin = {
  checkin_getText: (): string => wordOf('bar_login', { zh: '登录', ar: 'تسجيل الدخول', ja: 'ログイン', ru: 'Войти' }),

  checkin_condition(): boolean {
    const appType = globalThis.$usermeta?.qk_app_type ?? whitelabel.data?.settings?.qk_app_type;
    return !isOn(appType) && !isOn(global_settings.mod_social_checkin) && !login.isLoggedIn();
  },

  click_checkin(): void {
    if (!closesOpened('checkin')) vrel.app.modals.login('', true);
  },
};
