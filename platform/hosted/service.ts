import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocketServer } from 'ws';
import { accountRequest, refreshRequest } from './account-requests';
import { Accounts } from './accounts';
import { Connections } from './connections';
import { childChanges, Database } from './database';
import { Failure } from './failure';
import { allowAppPages, type Exchange, readBody, sendFailure, sendJson } from './http';
import { RedirectSignIn, sendRedirectScript } from './redirect';
import { databaseRequest } from './rest';
import { Session } from './session';
import { FILES, Storage } from './storage';
import { storageRequest } from './storage-requests';
import { parsePath, toPlain } from './tree';
import { Uploads } from './uploads';

export interface HostedServiceOptions {
  /** 0 takes a free one. */
  port?: number;
  /** Runs around the answer to each request: to log it, to delay it, or to give another one. */
  around?: (exchange: Exchange, answer: () => void) => unknown;
}

export interface HostedService {
  port: number;
  /** Reads and writes as the platform itself, past the access rules; listeners learn of it like of any write. */
  database: {
    /** A copy; null when there is nothing. Maps whose keys are mostly dense small numbers are lists with empty slots. */
    read(path: string): any;
    write(path: string, value: unknown): void;
    /** Writes values by their paths in one piece, all or none. */
    update(values: Record<string, unknown>): void;
  };
  accounts: Accounts;
  storage: Storage;
  /** All data gone; clients stay connected and learn of it. */
  reset(): void;
  /** Closes every connection, and each new one until called with false. */
  setDown(down: boolean): void;
  stop(): Promise<void>;
}

/** Plays the realtime database, the accounts and the file storage for the official client, with its data in memory. */
export async function startHostedService({ port = 0, around }: HostedServiceOptions = {}): Promise<HostedService> {
  const server = createServer();
  await new Promise<void>((listening, failed) => {
    server.once('error', failed).listen(port, '127.0.0.1', listening);
  });
  const origin = `http://localhost:${(server.address() as AddressInfo).port}`;
  const database = new Database();
  const accounts = new Accounts();
  const storage = new Storage(origin);
  const uploads = new Uploads(storage);
  const redirect = new RedirectSignIn();

  /** Each returns what goes back as JSON, or nothing when it has answered itself. */
  const routes: [path: RegExp, answer: (exchange: Exchange) => unknown][] = [
    [new RegExp(`^${FILES}(/|$)`), (exchange) => storageRequest(exchange, storage, uploads)],
    [/^\/identitytoolkit\.googleapis\.com\/v1\/accounts:/, (exchange) => accountRequest(exchange, accounts)],
    [/^\/securetoken\.googleapis\.com\/v1\/token$/, (exchange) => refreshRequest(exchange, accounts)],
    [/^\/emulator\/auth\/handler$/, (exchange) => redirect.answer(exchange)],
    [/^\/emulator\/auth\/iframe$/, () => redirect.takeResult()],
    [/^\/gapi\.js$/, ({ response }) => sendRedirectScript(response)],
    [/\.json$/, (exchange) => databaseRequest(exchange, database)],
  ];
  const answer = (exchange: Exchange): void => {
    const { pathname } = exchange.url;
    const route = routes.find(([path]) => path.test(pathname));
    if (!route) throw new Failure(404, `Nothing answers at ${pathname}`);
    const result = route[1](exchange);
    if (result !== undefined) sendJson(exchange.response, result);
  };
  server.on('request', async (request: IncomingMessage, response: ServerResponse) => {
    try {
      allowAppPages(request, response);
      if (request.method === 'OPTIONS') return void response.writeHead(204).end();
      if (!request.url?.startsWith('/')) throw new Failure(400, 'Invalid address');
      const exchange = { request, response, url: new URL(origin + request.url), body: await readBody(request) };
      await (around ? around(exchange, () => answer(exchange)) : answer(exchange));
    } catch (error) {
      sendFailure(response, error);
    }
  });
  new WebSocketServer({ server, path: '/.ws' }).on('connection', (socket, { headers }) => {
    new Session(socket, headers.host ?? '', database, (idToken) => accounts.verify(idToken));
  });

  const connections = new Connections(server);

  return {
    port: Number(new URL(origin).port),
    database: {
      read: (path) => toPlain(database.read(parsePath(path))),
      write: (path, value) => database.write([{ path: parsePath(path), value }]),
      update: (values) => database.write(childChanges([], values)),
    },
    accounts,
    storage,
    reset() {
      accounts.clear();
      storage.clear();
      database.write([{ path: [], value: null }]);
    },
    setDown: (down) => connections.setDown(down),
    stop: () =>
      new Promise((stopped) => {
        server.close(() => stopped());
        connections.setDown(true);
      }),
  };
}
