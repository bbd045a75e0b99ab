import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { startHostedService } from './hosted/service';
import { requestListener, watched } from './server/listener';
import { openState, type State } from './state';

export interface PlatformOptions {
  /** 0 takes a free one. */
  port?: number;
  /** Port of the realtime database, the accounts and the file storage. */
  hostedPort?: number;
  /** When the demo takes place, such as "2026-01-15T12:00:00Z"; else it is now. */
  at?: string;
  /** Open pages then reload themselves when the platform starts again. */
  isDevelopment?: boolean;
}

/** Plays the servers that the app talks to, and a few businesses that use them. */
export async function startPlatform({ port = 0, hostedPort = 0, at, isDevelopment = false }: PlatformOptions = {}) {
  let state: State;
  const hosted = await startHostedService({
    port: hostedPort,
    around: (exchange, answer) => watched(state, exchange, answer),
  });
  const server = createServer();
  await new Promise<void>((listening, failed) => {
    server.once('error', failed).listen(port, '127.0.0.1', listening);
  });
  const ports = { app: (server.address() as AddressInfo).port, hosted: hosted.port };
  state = openState(ports, hosted, isDevelopment, at);
  server.on('request', requestListener(state));
  return {
    port: ports.app,
    hostedPort: ports.hosted,
    database: hosted.database,
    accounts: hosted.accounts,
    storage: hosted.storage,
    async stop(): Promise<void> {
      await Promise.all([hosted.stop(), new Promise((stopped) => server.close(stopped).closeAllConnections())]);
    },
  };
}
