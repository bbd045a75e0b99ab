import { readdir, readFile } from 'node:fs/promises';
import { extname, normalize } from 'node:path';
import { digestsOf } from '../business/digests';
import { demoDocument } from '../demo/documents';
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
  ['GET', 'CLOUD', 'images/customer_mobile.png', ({ app }) => file('platform/demo/media/logos', `${app?.key}.png`)],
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
  return ({ matched: [path] }) => file(root, path);
}

async function file(root: string, path: string): Promise<Reply> {
  // Normalized behind a slash, a path can't leave the folder.
  const content = await readFile(root + normalize(`/${path}`)).catch(() => undefined);
  return reply(content, extname(path));
}

function reply(content: Buffer | undefined, ending: string): Reply {
  if (content) return new Reply(content, TYPES[ending] ?? 'application/octet-stream');
  // The client asks again by itself, and counts how often.
  return new Reply('{"error":"Not found"}', TYPES['.json'], { 'cache-control': 'no-store' }, 404);
}
