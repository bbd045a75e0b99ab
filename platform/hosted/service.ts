import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { WebSocketServer } from 'ws';
import { Accounts } from './accounts';
import { childChanges, Database } from './database';
import { Failure } from './failure';
import { allowAppPages, type Exchange, readBody, sendFailure, sendJson } from './http';
import { databaseRequest } from './rest';
import { Session } from './session';
import { Storage } from './storage';
import { parsePath, toPlain } from './tree';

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

  const answer = (exchange: Exchange): void => {
    const result = route(exchange);
    if (result !== undefined) sendJson(exchange.response, result);
  };
  /** Returns what goes back as JSON, or nothing when all is said. */
  const route = (exchange: Exchange): unknown => {
    const { pathname } = exchange.url;
    if (pathname.endsWith('.json')) return databaseRequest(exchange, database);
    throw new Failure(404, `Nothing answers at ${pathname}`);
  };
  server.on('request', async (request: IncomingMessage, response: ServerResponse) => {
    try {
      allowAppPages(request, response);
      if (request.method === 'OPTIONS') return void response.writeHead(204).end();
      const exchange = { request, response, url: new URL(request.url ?? '', origin), body: await readBody(request) };
      await (around ? around(exchange, () => answer(exchange)) : answer(exchange));
    } catch (error) {
      sendFailure(response, error);
    }
  });
  new WebSocketServer({ server, path: '/.ws' }).on('connection', (socket, { headers }) => {
    new Session(socket, headers.host ?? '', database, (idToken) => accounts.verify(idToken));
  });

  const connections = new Set<Socket>();
  let isDown = false;
  server.on('connection', (connection: Socket) => {
    connections.add(connection);
    connection.once('close', () => connections.delete(connection));
    if (isDown) connection.destroy();
  });
  const closeAll = () => {
    for (const connection of connections) connection.destroy();
  };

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
    setDown(down) {
      isDown = down;
      if (down) closeAll();
    },
    stop: () =>
      new Promise((stopped) => {
        server.close(() => stopped());
        closeAll();
      }),
  };
}
