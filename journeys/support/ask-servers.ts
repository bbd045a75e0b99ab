import { request } from 'node:http';
import { afterAll } from 'vitest';
import { WRITTEN_AT } from '../../platform/demo/records';
import { startPlatform } from '../../platform/platform';
import type { LogEntry } from '../../platform/server/request-log';

export interface Answer {
  status: number;
  headers: Record<string, any>;
  /** What JSON holds, or the text. */
  body: any;
}

type Platform = Awaited<ReturnType<typeof startPlatform>>;

/** Starts a platform for a test file. */
export async function startServers() {
  const platform = await startPlatform({ at: WRITTEN_AT });
  afterAll(platform.stop);
  return { ...platform, ...askServers(platform) };
}

/** Asks the servers of a platform as the app does, without a page. */
export function askServers({ port }: Pick<Platform, 'port'>) {
  const host = `demo.localhost:${port}`;

  const ask = (method: string, path: string, headers: Record<string, string> = {}, body = '') =>
    new Promise<Answer>((resolve, reject) => {
      const options = {
        method,
        path: `/${path}`,
        port,
        host: '127.0.0.1',
        headers: { host, ...headers },
      };
      request(options, async (response) => {
        const chunks: Buffer[] = [];
        for await (const chunk of response) chunks.push(chunk);
        const text = Buffer.concat(chunks).toString();
        const isJson = response.headers['content-type']?.includes('json');
        resolve({
          status: response.statusCode ?? 0,
          headers: response.headers,
          body: isJson ? JSON.parse(text) : text,
        });
      })
        .on('error', reject)
        .end(body);
    });

  /** Sends a form, or JSON to the switches for tests. */
  const post = (path: string, fields: object = {}, headers: Record<string, string> = {}) => {
    if (path.startsWith('__')) return ask('POST', path, headers, JSON.stringify(fields));
    return ask('POST', path, { 'content-type': 'application/x-www-form-urlencoded', ...headers }, encode(fields));
  };

  return {
    host,
    ask,
    get: (path: string, headers?: Record<string, string>) => ask('GET', path, headers),
    post,
    /** The requests so far whose path ends like this. */
    asked: async (ending: string): Promise<any[]> =>
      (await ask('GET', '__log')).body.filter(({ path }: LogEntry) => path.endsWith(ending)),

    // Each of these returns the headers by which the servers know the person.
    /** Staff, or a guest of a room. */
    async logIn(username: string, type = 'station') {
      const password = `${type === 'station' ? username : `room${type}`}-demo`;
      const { body } = await post('api/token/get', { app_id: 'demo', type, username, password });
      return { 'x-kesto-token1': body.Token1, 'x-kesto-token2': body.Token2 };
    },
    /** A registered customer. */
    async signIn(uid: string) {
      const { body } = await post('api/__TOKENIZER__/AppUser/Get', { uid, token: idToken(uid) });
      return { authorization: `Bearer ${body.token}`, 'x-qk-uid': uid };
    },
    /** Somebody new without an account. */
    async beGuest() {
      const username = `temporaryuser.${'x'.repeat(50)}@guests.example.com.vrelhaven.demo`;
      const { body } = await post('api/AppUser/CreateTemporaryUser', { username, pw: 'secret' });
      return { authorization: `Bearer ${body.token}`, 'x-qk-uid': String(body.uid) };
    },
  };
}

/** What the hosted service gives to a customer who signs in. */
export function idToken(user_id: string, iat = 0): string {
  const claims = { user_id, iat, exp: 4e9 };
  return `.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.`;
}

/** Nested names in brackets, as the page's own requests have them. */
function encode(fields: object, inside = ''): string {
  const pairs = Object.entries(fields).map(([key, value]) => {
    const name = inside ? `${inside}[${key}]` : key;
    if (typeof value === 'object' && value !== null) return encode(value, name);
    return `${encodeURIComponent(name)}=${encodeURIComponent(value ?? '')}`;
  });
  return pairs.filter(Boolean).join('&');
}
