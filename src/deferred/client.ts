import { browserLocalPersistence, browserSessionPersistence, initializeAuth } from 'firebase/auth';
import firebase from 'firebase/compat/app';
import 'firebase/compat/auth';
import 'firebase/compat/database';
import 'firebase/compat/storage';
import { PUSH } from '../pure/settings';

export { firebase };
export type Client = firebase.app.App;
export type FileReference = firebase.storage.Reference;

/** Connects to the hosted service. Where the page has a client already, that one is taken. */
export function connect(isDatabaseLate: boolean): Client {
  const { local, ...config } = options.hostedService;
  let client: Client;
  try {
    client = firebase.initializeApp({ ...config, messagingSenderId: PUSH.project }, 'vrel');
  } catch (error) {
    console.warn('No new client of the hosted service:', error);
    return firebase.apps[0];
  }
  // Else the client waits for the browser's database once more, and realtime data waits with it.
  if (isDatabaseLate) initializeAuth(client, { persistence: [browserLocalPersistence, browserSessionPersistence] });
  skipHeartbeats(client);
  forgiveFullStore();
  if (local) {
    client.database().useEmulator(local.host, local.port);
    client.storage().useEmulator(local.host, local.port);
    // Its types lack the second argument, without which a banner covers the foot of the page.
    (client.auth() as any).useEmulator(`http://${local.host}:${local.port}`, { disableWarnings: true });
  }
  return client;
}

/**
 * The client limits its waiting for the browser's database, save for the statistics that it sends with each request of
 * an account. Where the database hangs, nobody could sign in. It has no setting for this.
 */
function skipHeartbeats(client: Client): void {
  (client as any).container.getProvider('heartbeat').getImmediate().getHeartbeatsHeader = async () => '';
}

/** Before each connection the client makes a note that it can do without. When that throws, it never connects again. */
function forgiveFullStore(): void {
  const { setItem } = Storage.prototype;
  Storage.prototype.setItem = function (key, text) {
    try {
      setItem.call(this, key, text);
    } catch (error) {
      if (!/^firebase:(previous_websocket_failure|host:)/.test(key)) throw error;
    }
  };
}
