import {
  browserLocalPersistence,
  browserSessionPersistence,
  indexedDBLocalPersistence,
  initializeAuth,
  OAuthCredential,
  OAuthProvider,
  TwitterAuthProvider,
} from 'firebase/auth';
import firebase from 'firebase/compat/app';
import 'firebase/compat/auth';
import 'firebase/compat/database';
import 'firebase/compat/storage';
import { PUSH } from '../pure/deployment';
import { plainStore } from '../pure/plain-store';
import { isBeside } from '../pure/server-bases';

/** Whoever looks at another page for a moment keeps the line. */
const SLEEP = 30_000;
const PULSE = 5000;

/** Connects to the hosted service. Where the page has a client already, that one is taken. */
export function connect(isDatabaseLate: boolean): firebase.app.App {
  const { local, ...config } = options.hostedService;
  forgetStrangeHosts();
  let client: firebase.app.App;
  try {
    client = firebase.initializeApp({ ...config, messagingSenderId: PUSH.project }, 'vrel');
  } catch (error) {
    console.warn('No new client of the hosted service:', error);
    return firebase.apps[0];
  }
  // Realtime data waits for the accounts. Left to themselves these would wait for a database that is late once more,
  // and on phones for a script from outside that only a redirect needs.
  const stores = [browserLocalPersistence, browserSessionPersistence];
  const persistence = isDatabaseLate ? stores : [indexedDBLocalPersistence, ...stores];
  if (config.apiKey) initializeAuth(client, { persistence }); // realtime data and files need no key
  skipHeartbeats(client);
  forgiveFullStore();
  renewAfterSleep();
  if (local) {
    client.database().useEmulator(local.host, local.port);
    client.storage().useEmulator(local.host, local.port);
    // Its types lack the second argument, without which a banner covers the foot of the page.
    (client.auth() as any).useEmulator(`http://${local.host}:${local.port}`, { disableWarnings: true });
  }
  return client;
}

/** A service of others to sign in by, after the name of its class in the client. Apple has none, and goes by its id. */
export function providerOf(name: string): firebase.auth.AuthProvider | undefined {
  if (name === 'apple.com') return new firebase.auth.OAuthProvider(name);
  const Provider = /.AuthProvider$/.test(name) && (firebase.auth as Record<string, any>)[name];
  return Provider ? new Provider() : undefined;
}

/** The proof of such a service that comes with a refused sign-in, ready to be stored. Twitter's has a secret too. */
export function proofIn(failure: any): object | undefined {
  const isTwitters = failure.customData?._tokenResponse?.providerId === TwitterAuthProvider.PROVIDER_ID;
  return (isTwitters ? TwitterAuthProvider : OAuthProvider).credentialFromError(failure)?.toJSON();
}

/** A stored proof as the client takes it. Older builds had a name of their own for its token. */
export function credentialOf({ accesdArida, ...stored }: Record<string, string>): firebase.auth.AuthCredential | null {
  return OAuthCredential.fromJSON({ signInMethod: stored.providerId, accessToken: accesdArida, ...stored });
}

/**
 * The client limits its waiting for the browser's database, save for the statistics that it sends with each request of
 * an account. Where the database hangs, nobody could sign in. It has no setting for this.
 */
function skipHeartbeats(client: firebase.app.App): void {
  (client as any).container.getProvider('heartbeat').getImmediate().getHeartbeatsHeader = async () => '';
}

/** For each database the client notes a nearer host, to which it sends the customer's token at all later starts. */
function forgetStrangeHosts(): void {
  for (const key of plainStore.keys()) {
    const [, database] = /^firebase:host:(.+)/.exec(key) ?? [];
    if (database && !isBeside(database, plainStore.get(key)?.slice(1, -1))) plainStore.delete(key);
  }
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

/**
 * The line of a device that sleeps may die without a word. The client would trust it for minutes more, and the guest see old
 * prices, and orders that are long ready. Where the page stays in sight meanwhile, only its timers tell: they stand still.
 */
function renewAfterSleep(): void {
  let lastSeen = Date.now();
  const look = (): void => {
    if (document.hidden) return;
    const hasSlept = Date.now() - lastSeen > SLEEP;
    lastSeen = Date.now();
    if (!hasSlept) return;
    const database = vrel.firebase.init().database();
    database.goOffline();
    database.goOnline();
  };
  document.addEventListener('visibilitychange', look);
  setInterval(look, PULSE);
}
