import { readFile } from 'node:fs/promises';
import { escapeHtml } from '../../src/pure/escape-html';
import type { Addresses } from '../../src/types/addresses';
import type { Ports } from '../demo/records';
import { Failure } from '../hosted/failure';
import { BUCKET } from '../hosted/storage';
import type { Call } from '../server/call';
import { inScript, page, type Reply } from '../server/reply';
import type { Route } from '../server/route';
import { reloader } from './development';

export const kitRoutes: Route[] = [['GET', 'CLOUD', 'kit/kit.html', kitPage]];

export const pageRoutes: Route[] = [
  ['GET', 'CLOUD', 'api/**', unknownEndpoint],
  ['GET', 'CLOUD', '**', appPage],
];

/** The kit page has the servers of the app on whose host it is opened. */
async function kitPage({ state, host }: Call): Promise<Reply> {
  const template = await readFile('dist/kit/kit.html', 'utf8').catch(unknownEndpoint);
  return page(template.replace('$addresses$', () => inScript(addresses(host, state.ports))));
}

/** The page of the web app. The domain's record tells which app it is. */
async function appPage({ state, host, app }: Call): Promise<Reply> {
  const title = app?.qk_app_name ?? host;
  const icon = app?.qk_app_icon ?? '/app/media/image/blur.png';
  const domain = {
    fqdn: host,
    qk_website_title: title,
    qk_website_description: app?.description ?? '',
    qk_website_keywords: app?.keywords ?? '',
    favicon: icon,
    qk_website_default_lang: app?.settings.qk_startLang ?? 'en',
  };
  const parts: Record<string, string> = {
    title: escapeHtml(title),
    icon: escapeHtml(icon),
    addresses: inScript(addresses(host, state.ports)),
    domain: inScript(domain),
  };
  const template = await readFile('dist/server.html', 'utf8');
  const markup = template.replace(/\$(title|icon|addresses|domain)\$/g, (_, name) => parts[name]);
  const added = [
    // Without it a sign-in by redirect asks the internet.
    app?.settings.global_settings?.twitter_app_id &&
      `<script async src="http://localhost:${state.ports.hosted}/gapi.js"></script>`,
    state.isDevelopment && reloader(state),
  ];
  return page(markup.replace('</body>', () => `${added.filter(Boolean).join('')}</body>`));
}

/** Main servers and cloud host are one here, so the page asks the host that it came from. */
function addresses(host: string, ports: Ports): Addresses {
  const outside = { address: `http://${host}/`, key: '' };
  return {
    scheme: 'http:',
    registerDomain: host,
    stationHost: `station.localhost:${ports.app}`,
    delivery: '/app/',
    hostedService: {
      apiKey: 'any-key-will-do-as-long-as-it-has-39-ch',
      authDomain: 'demo-local.firebaseapp.com',
      // With "https:", a page that reloads too early would fall back to long polling for ever.
      databaseURL: 'wss://demo-local.firebaseio.com',
      projectId: 'demo-local',
      storageBucket: BUCKET,
      local: { host: 'localhost', port: ports.hosted },
    },
    weather: outside,
    services: {
      maps: outside,
      geocoding: outside,
      geolocation: outside,
      search: { ...outside, engine: 'web', storeEngine: 'store' },
      videos: outside,
    },
    documentViewer: `http://${host}/viewer`,
  };
}

function unknownEndpoint(): never {
  throw new Failure(404, 'Nothing answers at this address');
}
