import type { IncomingMessage, ServerResponse } from 'node:http';
import { allowAppPages } from '../hosted/http';

const HEADERS = /^(authorization|cache-control|qk-auth[23]?|qk-mail|stationuniqueidentifier|x-qk-.+|x-kesto-.+)$/;

/** Pages of the local apps also talk to each other's hosts, with the headers of the app and no others. */
export function allowAppRequests(request: IncomingMessage, response: ServerResponse): void {
  allowAppPages(request, response);
  if (!response.hasHeader('access-control-allow-origin')) return;
  const asked = request.headers['access-control-request-headers'] ?? '';
  const allowed = asked
    .toLowerCase()
    .split(/, */)
    .filter((name) => HEADERS.test(name));
  response.setHeader('access-control-allow-headers', allowed.join(', '));
  response.setHeader('access-control-allow-methods', 'GET, POST');
  response.removeHeader('access-control-expose-headers');
}
