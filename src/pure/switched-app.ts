import { forgetLoginAddress } from './login-address';
import { CODE_VERSION } from './versioned';

/** Makes this device another app, at each start until it leaves it. Nobody stays signed in. */
export function switchToApp(appKey: string): void {
  vrel.cookie.clear();
  vrel.cookie.set('localUser.bundle', appKey);
  vrel.cookie.delete(CODE_VERSION);
  forgetLoginAddress();
  const reload = (): void => location.reload();
  vrel.firebase.auth.logout(reload, reload);
}

export const isSwitchedApp = (): boolean => !!vrel.cookie.get('localUser.bundle');

/** Leads back to the app that the device was before. */
export function leaveSwitchedApp(): void {
  const leave = (): void => {
    for (const key of ['localUser.bundle', 'localUser.qk_register_domain', CODE_VERSION]) vrel.cookie.delete(key);
    login.logout();
  };
  loader.start();
  vrel.firebase.auth.logout(leave, leave);
}
