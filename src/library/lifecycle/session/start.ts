import { asksForPublicView } from '../../core/running-app';
import { storedSession } from '../../core/stored-session';
import { isPublicView } from '../public-view';
import { tellOffline } from './content-download';

/** Goes on with the stored session. Nobody waits for the servers: if it has expired, the first poll ends it. */
export function skipAuthentication(): void {
  login.setVars(true);
  registerForPush(() => {
    app.init.after.push(openAskedView);
    vrel.app.initPlatform(true);
  });
}

/** Only the installed app gets push messages, so a browser needn't wait for their script. */
export function registerForPush(next: () => void): void {
  if (isDeviceApp) vrel.plugins.onesignal.enable(() => next());
  else next();
}

function openAskedView(): void {
  if (app.station_enabled || !asksForPublicView()) return;
  loader.start();
  isPublicView();
}

/** Brings a session its content: from the device if it is there, else from the servers. */
export function init(offline?: boolean, isPublic?: boolean): void {
  const session = vrel.app.backend_user_types;
  session.offline = offline === true;
  vrel.app.polling.session = storedSession();
  if (isPublic === true) session.selectUserType(false, false);
  else if (!app.station_enabled && !app.customer_enabled) {
    askWhoItIs();
    vrel.app.polling.poll();
  } else if (login.localCacheExists()) {
    login.setVars(true);
    Object.assign(app.init, { finished: false, 'sidebar-set': false });
    session.selectUserType(false, false);
  } else session.getContent(false, false);
}

/** The answer starts the platform again. */
function askWhoItIs(): void {
  vrel.app.backend_user_types.auth.verifyToken(true, null, () => tellOffline(askWhoItIs));
}
