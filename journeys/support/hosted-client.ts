import { deleteApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, getAuth, signOut } from 'firebase/auth';
import { connectDatabaseEmulator, getDatabase } from 'firebase/database';
import { connectStorageEmulator, getStorage } from 'firebase/storage';
import { onTestFinished } from 'vitest';
import { type HostedService, startHostedService } from '../../platform/hosted/service';

export const CONFIG = {
  apiKey: 'local-key-of-thirty-nine-characters-000',
  authDomain: 'demo-local.firebaseapp.com',
  databaseURL: 'wss://demo-local.firebaseio.com',
  storageBucket: 'demo-local.firebasestorage.app',
};

/** A service that ends with the test. */
export async function startService(): Promise<HostedService> {
  const service = await startHostedService();
  onTestFinished(() => service.stop());
  return service;
}

/** A device of its own: the official client, connected to the service. */
export function connectClient({ port }: HostedService) {
  const app = initializeApp(CONFIG, crypto.randomUUID());
  const [database, auth, storage] = [getDatabase(app), getAuth(app), getStorage(app)];
  connectDatabaseEmulator(database, 'localhost', port);
  connectAuthEmulator(auth, `http://localhost:${port}`, { disableWarnings: true });
  connectStorageEmulator(storage, 'localhost', port);
  onTestFinished(async () => {
    await signOut(auth); // else its timer for the next token keeps the process alive
    await deleteApp(app);
  });
  return { database, auth, storage };
}
