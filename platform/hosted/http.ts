import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http';
import { brotliCompressSync, constants } from 'node:zlib';
import { Failure } from './failure';

/** One request with its whole body, and the answer to it. */
export interface Exchange {
  request: IncomingMessage;
  response: ServerResponse;
  url: URL;
  body: Buffer;
}

/** The largest piece that the client sends in one request has 32 MB. */
const MAX_BODY = 64 * 1024 * 1024;

export function readBody(request: IncomingMessage): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const chunks: Buffer[] = [];
    let size = 0;
    request.on('data', (chunk: Buffer) => {
      size += chunk.length;
      if (size <= MAX_BODY) chunks.push(chunk);
      else reject(new Failure(413, 'The request is too large')); // the rest runs dry, else the answer would be lost
    });
    request.on('end', () => resolve(Buffer.concat(chunks)));
    request.on('error', () => reject(new Failure(400, 'The request broke off')));
  });
}

/** The record that a body holds; anything else is refused. */
export function jsonRecord(body: Buffer | string): Record<string, unknown> {
  const value = json(body);
  if (typeof value !== 'object' || value === null || Array.isArray(value))
    throw new Failure(400, 'The body must be a JSON object');
  return value as Record<string, unknown>;
}

export function json(body: Buffer | string): unknown {
  try {
    return JSON.parse(body.toString());
  } catch {
    throw new Failure(400, 'The body must be JSON');
  }
}

/** A part of an address as plain text. */
export function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    throw new Failure(400, `"${text}" is not encoded correctly`);
  }
}

export function sendJson(response: ServerResponse, value: unknown, status = 200): void {
  response.statusCode = status;
  response.setHeader('content-type', 'application/json; charset=utf-8');
  sendBody(response, JSON.stringify(value));
}

export const takesBrotli = (headers: IncomingHttpHeaders): boolean => /\bbr\b/.test(`${headers['accept-encoding']}`);

/** Ends an answer. Texts travel compressed, just so much as can be done for each request. */
export function sendBody(response: ServerResponse, body: string | Buffer): void {
  const isText = /^text|json|svg/.test(`${response.getHeader('content-type')}`);
  if (isText) response.appendHeader('vary', 'accept-encoding');
  const isWorthIt = isText && body.length > 500 && !response.hasHeader('content-encoding');
  if (!isWorthIt || !takesBrotli(response.req.headers)) {
    response.end(body);
    return;
  }
  response.setHeader('content-encoding', 'br');
  response.end(brotliCompressSync(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }));
}

/** The reason goes to the caller; a fault of our own shows up in the console. */
export function sendFailure(response: ServerResponse, error: unknown): void {
  if (!(error instanceof Failure)) console.error(error);
  const { status, message } = error instanceof Failure ? error : { status: 500, message: 'Failed inside' };
  if (response.headersSent) response.destroy();
  else sendJson(response, { error: { code: status, message } }, status);
}

const APP_PAGE = /^http:\/\/[\w-]+\.localhost(:\d+)?$/;

/** Lets the pages of the local apps, and no others, read the answer. */
export function allowAppPages({ headers }: IncomingMessage, response: ServerResponse): void {
  response.setHeader('vary', 'origin');
  if (!APP_PAGE.test(headers.origin ?? '')) return;
  response.setHeader('access-control-allow-origin', headers.origin as string);
  response.setHeader('access-control-allow-methods', 'GET, POST, PUT, PATCH, DELETE');
  response.setHeader('access-control-allow-headers', headers['access-control-request-headers'] ?? '');
  response.setHeader(
    'access-control-expose-headers',
    'x-goog-upload-url, x-goog-upload-status, x-goog-upload-size-received',
  );
}
