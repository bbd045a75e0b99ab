import type { Readable } from 'node:stream';

/** An answer as it travels. Handlers return plain records, which become JSON, and this only for pages and files. */
export class Reply {
  constructor(
    readonly body: string | Buffer | Readable,
    readonly type: string,
    readonly headers: Record<string, string> = {},
    readonly status = 200,
  ) {}
}

export const json = (value: unknown, status = 200): Reply =>
  new Reply(JSON.stringify(value), 'application/json; charset=utf-8', {}, status);

export const page = (markup: string, headers?: Record<string, string>): Reply =>
  new Reply(markup, 'text/html; charset=utf-8', headers);

/** A value for a script inside a page, which it must not end. */
export const inScript = (value: unknown): string => JSON.stringify(value).replaceAll('<', '\\u003c');
