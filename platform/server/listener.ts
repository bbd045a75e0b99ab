import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { findApp } from '../business/apps';
import { Failure } from '../hosted/failure';
import { decode, type Exchange, readBody, sendBody } from '../hosted/http';
import { routes } from '../routes';
import type { State } from '../state';
import type { Call } from './call';
import { allowAppRequests } from './cross-origin';
import { nextFault, playFault } from './faults';
import { readForm } from './form';
import { onlyOnce } from './repeats';
import { json, Reply } from './reply';
import { logRequest } from './request-log';
import { type Base, findRoute } from './route';

/** Every answer is a record, also when there is nothing to say. */
const NOTHING = { result: true };

/** Answers whatever the app's servers are asked. */
export function requestListener(state: State): RequestListener {
  return async (request, response) => {
    // The switches for tests always answer, and leave no trace.
    const isSwitch = request.url?.startsWith('/__');
    if (state.isDown && !isSwitch) return void request.socket.destroy();
    try {
      allowAppRequests(request, response);
      if (request.method === 'OPTIONS') return void response.writeHead(204).end();
      const exchange = { request, response, url: addressOf(request), body: await readBody(request) };
      const work = () => answer(state, exchange);
      await (isSwitch ? work() : watched(state, exchange, work));
    } catch (error) {
      send(response, failureReply(error));
    }
  };
}

/** Logs a request and plays the fault that a test may have ordered for it. The hosted service passes by here too. */
export function watched(state: State, exchange: Exchange, work: () => unknown): unknown {
  logRequest(state.log, exchange);
  const fault = nextFault(state.faults, exchange.url.pathname.slice(1));
  return fault ? playFault(fault, exchange.response, work) : work();
}

function addressOf({ headers, url }: IncomingMessage): URL {
  try {
    return new URL(`http://${headers.host}${url}`);
  } catch {
    throw new Failure(400, 'Invalid address');
  }
}

async function answer(state: State, exchange: Exchange): Promise<void> {
  const { request, response, url } = exchange;
  const path = decode(url.pathname.slice(1));
  const found = findRoute(routes, request.method === 'HEAD' ? 'GET' : (request.method ?? ''), path);
  if (!found) throw new Failure(404, 'Nothing answers at this address');
  const [, base, , handler] = found.route;
  const { headers, socket } = request;
  const appHost = (base === 'MAIN' && (headers['x-qk-fqdn'] || headers['x-qk-fqdn-origin'])) || url.host;
  const { matched } = found;
  try {
    const app = findApp(state.apps, String(appHost));
    const ip = socket.remoteAddress ?? '';
    const call: Call = { state, host: url.host, path, matched, headers, ip, form: readForm(exchange), app };
    const work = async () => handler(call);
    const result = await (request.method === 'POST' ? onlyOnce(call, work) : work());
    send(response, result instanceof Reply ? result : json(result ?? NOTHING));
  } catch (error) {
    send(response, failureReply(error, base));
  }
}

function failureReply(error: unknown, base?: Base): Reply {
  if (error instanceof Failure) {
    const { status, message } = error;
    return json({ error: message, ...(status === 409 && { errno: 409 }) }, status);
  }
  console.error(error);
  // A cloud host says so with a good status, and the client then doesn't ask again.
  return base === 'CLOUD' ? json({ pdo_error: 'The server failed' }) : json({ error: 'The server failed' }, 500);
}

function send(response: ServerResponse, { status, type, headers, body }: Reply): void {
  response.statusCode = status;
  response.setHeaders(new Headers({ 'content-type': type, ...headers }));
  if (body instanceof Readable) body.pipe(response);
  else sendBody(response, body);
}
