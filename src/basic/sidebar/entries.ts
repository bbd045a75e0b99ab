import { isSwitchedApp, leaveSwitchedApp } from '../../pure/switched-app';

/** What every guest finds in the menu. */
export function guestEntries(): JQuery[] {
  return [
    entry('changeLanguage', 'ion-earth', label('changeLang'), () => {
      sidebar.close();
      language.modal();
    }),
    entry('', 'ion-android-list', label('privacy_policy'), openPrivacyPolicy),
    ...(isSwitchedApp() ? [wayBack()] : []),
  ];
}

export function logoutEntry(): JQuery {
  return entry('', 'ion-log-out', label('logout'), () =>
    ask(label('logout_text'), label('logout'), () => {
      loader.start();
      vrel.firebase.auth.endTemporaryUser(); // the next guest of the room would find their orders
      login.logout(false, true, true);
    }),
  );
}

function entry(classes: string, icon: string, text: string, onClick: () => void): JQuery {
  return vrel.ele.div(`menu-opt ${classes}`.trim(), `${vrel.ele.icon(icon)} ${text}`).on('click', onClick);
}

function ask(text: string, yes: string, onYes: () => void): void {
  vrel.popup.classic(label('are_you_sure'), text, true, [vrel.ele.btn('button-no-bg danger', yes, onYes)]);
}

function openPrivacyPolicy(): void {
  const [, , appKey] = String(vrel.app.isApp(false, true)).split('.');
  const query = `dom=${appKey}&action=document&document=privacy_policy&lang=${languages.activeLang}`;
  external(`${options.uri.wp}kesto-get?${query}`);
}

/** Leads out of an app that was opened by its code. */
function wayBack(): JQuery {
  return vrel.ele
    .div('menu-opt error-red fw-400', label('back_to_kestova'))
    .on('click', () => ask('', label('back'), leaveSwitchedApp));
}
