import { readValue } from '../../library/identity/database';
import { addressee, isOnScreen } from '../../library/server/addressee';
import type { Addressee } from '../../types/request';

/** Hands on how the app of waiting work is reached now: it may have moved to another host since. */
export function reachApp(app: Addressee | undefined, use: (app: Addressee | undefined) => void): void {
  if (!app || isOnScreen(app)) {
    use(app && { ...addressee(), store: app.store });
    return;
  }
  const read = (setting: string): Promise<string | null> =>
    new Promise((found) => readValue(`hotel_data/${app.uid}/settings/${setting}`, 'once', found, () => found(null)));
  Promise.all([read('fqdn'), read('serverToken')]).then(([fqdn, token]) => {
    const host = fqdn ?? app.host;
    const origin = (app.origin === app.host && host) || app.origin;
    use({ ...app, host, origin, serverToken: token ?? app.serverToken });
  });
}
