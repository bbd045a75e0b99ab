import { isOn } from '../../../pure/flag';
import { openDialogs } from '../../ui/modal/stack';
import { setActive } from './active-entry';
import { entryTemplate } from './entry';

export const loginTemplate = entryTemplate('checkin', 'kesto-icon kesto-icon-admin-user', {
  de: 'Anmelden',
  en: 'Login',
  fr: 'Connexion',
  zh: '登录',
  ar: 'تسجيل الدخول',
  ja: 'ログイン',
  ru: 'Войти',
});

/** Guests log in with what their host gave them. */
export const checkin = {
  checkin_condition(): boolean {
    const { qk_app_type } = globalThis.$usermeta ?? whitelabel.data?.settings ?? {};
    return !isOn(qk_app_type) && !isOn(global_settings.mod_social_checkin) && !login.isLoggedIn();
  },

  click_checkin(): void {
    setActive('checkin');
    const opened = openDialogs().filter('[data-social-bar]');
    const own = opened.filter('[data-social-bar="checkin"]');
    if (own.length) {
      vrel.modal.close(own.last());
      return;
    }
    vrel.modal.close(opened.get().map((dialog) => $(dialog)));
    vrel.app.modals.login('', true);
  },
};
