import { readdir, readFile } from 'node:fs/promises';
import { extname, normalize } from 'node:path';
import { digestMark } from '../../src/pure/digest-mark';
import { digestOf, digestsOf } from '../business/digests';
import { demoDocument } from '../demo/documents';
import { takesBrotli } from '../hosted/http';
import type { Call } from '../server/call';
import { Reply } from '../server/reply';
import type { Handler, Route } from '../server/route';

const TYPES: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.mp3': 'audio/mpeg',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.wav': 'audio/wav',
  '.woff': 'font/woff',
};

/** The delivered app, and what the servers add to it. */
export const fileRoutes: Route[] = [
  ['GET', 'CLOUD', 'app/integrity.json', integrity],
  ['GET', 'CLOUD', 'app/**', folder('dist/app')],
  ['GET', 'CLOUD', 'kit/**', folder('dist/kit')],
  ['GET', 'CLOUD', 'media/image/*', folder('dist/app/media/image')],
  ['GET', 'CLOUD', 'media/demo/*.pdf', ({ matched: [name] }) => reply(demoDocument(name), '.pdf')],
  ['GET', 'CLOUD', 'media/demo/*', folder('platform/demo/media')],
  ['GET', 'CLOUD', 'media/**', folder('platform/files/media')],
  [
    'GET',
    'CLOUD',
    'images/customer_mobile.png',
    (call) => file(call, 'platform/demo/media/logos', `${call.app?.key}.png`),
  ],
  ['GET', 'CLOUD', 'images/**', folder('platform/files/images')],
  ['GET', 'CLOUD', 'kestoin/**', folder('platform/files/kestoin')],
  ['GET', 'CLOUD', 'platform/**', folder('platform/files/platform')],
  ['GET', 'MAIN', 'plugins/**', folder('platform/plugins')],
];

/** The build lists the digests of the library. The scripts that only the servers have join them. */
async function integrity(): Promise<object> {
  const { version, files } = JSON.parse(await readFile('dist/app/integrity.json', 'utf8'));
  const added = (await readdir('platform/files', { recursive: true })).filter((path) => /\.(js|css)$/.test(path));
  return { version, files: { ...files, ...(await digestsOf('platform/files', added)) } };
}

/** Serves what lies below a folder. */
function folder(root: string): Handler {
  return (call) => file(call, root, call.matched[0]);
}

async function file(call: Call, root: string, path: string): Promise<Reply> {
  // Normalized behind a slash, a path can't leave the folder.
  const name = root + normalize(`/${path}`);
  const read = (file: string) => readFile(file).catch(() => undefined);
  const compressed = takesBrotli(call.headers) ? await read(`${name}.br`) : undefined;
  const content = compressed ?? (await read(name));
  const digest = content && (await digestOf(name));
  if (!digest) return reply(undefined, '');

  const headers = { 'cache-control': lifetime(call, name, digest), etag: `W/"${digest}"` };
  if (call.headers['if-none-match'] === headers.etag) return reply(Buffer.alloc(0), extname(name), headers, 304);
  return reply(content, extname(name), compressed ? { ...headers, 'content-encoding': 'br' } : headers);
}

/** An address with the file's digest never means another content. The version alone stays when the app is built anew. */
function lifetime({ form, state }: Call, name: string, digest: string): string {
  if (digestMark(digest) in form.fields) return 'public, max-age=31536000, immutable';
  return state.isDevelopment || /\.(js|css|html)$/.test(name) ? 'no-cache' : 'public, max-age=3600';
}

function reply(content: Buffer | undefined, ending: string, headers = {}, status = 200): Reply {
  if (content) return new Reply(content, TYPES[ending] ?? 'application/octet-stream', headers, status);
  // The client asks again by itself, and counts how often.
  return new Reply('{"error":"Not found"}', TYPES['.json'], { 'cache-control': 'no-store' }, 404);
}
