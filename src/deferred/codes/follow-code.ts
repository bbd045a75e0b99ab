import { readRecord } from '../../library/apps/record';
import { setOff } from '../../library/core/trip';
import { appViews } from '../../library/customer/app-views';
import { modal } from '../../library/ui/modal';
import { popup } from '../../library/ui/popup';
import { readLoginLink } from '../../pure/login-address';
import type { Unset } from '../../pure/nothing';
import { packageIdOf } from '../../pure/package-id';
import { eachRegistered } from '../../pure/registry';
import { guarded } from '../../pure/run-all';
import { switchToApp } from '../../pure/switched-app';

/** Begins the code that makes the device another app. Its key follows. */
export const APP_SWITCH = 'uqhof-eiqptg-06535725-';
/** The plug-in that keeps the codes which a guest has scanned. */
export const CODE_LIST = 'bottom_bar_qrcodes';
const MEMBER_APP = 'g-a-c-h=';

type Save = (type: string, description?: string, saved?: (() => void) | Unset) => void;

/** Does what a scanned code says. Printed codes are known by marks anywhere in their text; the first kind that fits counts. */
export function followCode(code: string, dontSave?: boolean): void {
  const has = (...marks: string[]): boolean => marks.every((mark) => contains(code, mark));
  const save: Save = (type, description, saved) => {
    const callback = (): void => {
      if (saved) saved();
    };
    const isTaken = guarded(() => {
      if (dontSave === true || !kesto_function_exists(CODE_LIST, 'save')) return false;
      kesto_call_function(CODE_LIST, 'save', { type, description, qrcode: code, callback });
      return true;
    });
    if (!isTaken) callback();
  };
  const handler = eachRegistered('$KESTO_REGISTER_QRCODE_UNIQUE_IDENTIFIER', (act, mark) => has(mark) && act).pop();

  if (has(APP_SWITCH)) switchApp(code.replace(APP_SWITCH, ''), save);
  else if (has('pub=')) openView(code);
  else if (has(MEMBER_APP)) openMemberApp(code.split(MEMBER_APP)[1].split('&')[0]);
  else if (has('?lac&', 'https://') || has('?preview&', 'h=')) logIn(code);
  else if (handler) {
    const entry = handler(code, save);
    if (entry?.type) save(entry.type, entry.description);
  } else if (has('http://') || has('https://')) {
    external(code);
    save('link', code);
  } else vrel.app.backend_user_types.auth.getToken(code); // older guest codes mean something only to the servers
}

/** That clears the device, so first the platform must know the app. */
function switchApp(appKey: string, save: Save): void {
  readRecord(packageIdOf(appKey), {}, (record) => {
    if (!record) {
      popup.classic(label('app_not_found'), label('app_not_found_help'), true);
      return;
    }
    loader.start();
    save('app-switcher', appKey, () => switchToApp(appKey));
  });
}

function openView(link: string): void {
  modal.closeLast();
  appViews.load.public_view(link);
}

function openMemberApp(uid: string): void {
  const trip = setOff();
  appViews.getActiveAppView(uid, true, (view) => trip.isOff || appViews.load.public_view(`pub=${uid}:::${view}`));
}

function logIn(address: string): void {
  const link = readLoginLink(address);
  if (link) vrel.app.backend_user_types.auth.getToken('', link.hotel, link.name, link.password, link.room);
}
