import firebase from 'firebase/compat/app';
import 'firebase/compat/auth';
import 'firebase/compat/database';
import 'firebase/compat/storage';
import { PUSH } from '../pure/settings';

export { firebase };
export type Client = firebase.app.App;
export type FileReference = firebase.storage.Reference;

/** Connects to the hosted service. Where the page has a client already, that one is taken. */
export function connect(): Client {
  const { local, ...config } = options.hostedService;
  let client: Client;
  try {
    client = firebase.initializeApp({ ...config, messagingSenderId: PUSH.project }, 'vrel');
  } catch (error) {
    console.warn('No new client of the hosted service:', error);
    return firebase.apps[0];
  }
  if (local) {
    client.database().useEmulator(local.host, local.port);
    client.storage().useEmulator(local.host, local.port);
    // Its types lack the second argument, without which a banner covers the foot of the page.
    (client.auth() as any).useEmulator(`http://${local.host}:${local.port}`, { disableWarnings: true });
  }
  return client;
}
