import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, normalize } from 'node:path';

const TYPES: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.woff': 'font/woff',
};

export interface PlatformOptions {
  /** 0 takes a free one. */
  port?: number;
  /** Open pages then reload themselves when the platform starts again. */
  isDevelopment?: boolean;
}

/** Plays the servers that the app talks to. */
export async function startPlatform({ port = 0 }: PlatformOptions = {}) {
  const server = createServer(async (request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://localhost');
    const host = request.headers.host ?? 'demo.localhost';
    if (pathname.startsWith('/api/whitelabel/get/')) {
      response.setHeader('content-type', 'application/json');
      response.end(JSON.stringify({ app_version: '8.1.413', data: { qk_register_domain: host } }));
      return;
    }
    try {
      const file = await readFile(`dist${normalize(pathname)}`);
      response.setHeader('content-type', TYPES[extname(pathname)] ?? 'application/octet-stream');
      response.end(file);
    } catch {
      response.setHeader('content-type', TYPES['.html']);
      response.end(await page(host));
    }
  });
  await new Promise<void>((listening) => server.listen(port, '127.0.0.1', listening));
  return {
    port: (server.address() as AddressInfo).port,
    stop: () => new Promise((stopped) => server.close(stopped).closeAllConnections()),
  };
}

async function page(host: string): Promise<string> {
  const domain = { fqdn: host, qk_website_title: 'Harbour Kitchen', qk_website_default_lang: 'en' };
  const parts: Record<string, string> = {
    title: domain.qk_website_title,
    icon: '/app/media/image/harbour.png',
    addresses: inScript({ scheme: 'http:', registerDomain: host, stationHost: host }),
    domain: inScript(domain),
  };
  return (await readFile('dist/server.html', 'utf8')).replace(/\$(\w+)\$/g, (_, name) => parts[name]);
}

const inScript = (value: unknown): string => JSON.stringify(value).replaceAll('<', '\\u003c');
