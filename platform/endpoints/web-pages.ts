import { escapeHtml } from '../../src/pure/escape-html';
import { own } from '../../src/pure/own';
import { packageId } from '../business/names';
import privacy from '../demo/privacy.json';
import { Failure } from '../hosted/failure';
import { type Call, namedApp } from '../server/call';
import { inScript, page, Reply } from '../server/reply';
import type { Route } from '../server/route';

/** Pages and files of the main servers to which the app links. */
export const webPageRoutes: Route[] = [
  ['GET', 'MAIN', 'kesto-get', privacyPolicy],
  ['GET', 'MAIN', 'download', appStores],
  ['GET', 'MAIN', 'kesto-pdf-viewer', ({ form }) => viewer(form.text('file'))],
  ['GET', 'OUTSIDE', 'viewer', ({ form }) => viewer(form.text('url'))],
  ['GET', 'MAIN', 'tktuq-cvqt-jdkjt', storedPicture],
  ['GET', 'MAIN', 'login/*/', administration],
];

const STYLE = `body { margin: 0; background: #fbfaf7; color: #10202a; font: 18px/1.5 system-ui, sans-serif; }
main { max-width: 640px; margin: auto; padding: 32px 16px; }
h1 { font-size: 34px; line-height: 1.2; }
a { color: inherit; }
iframe { position: fixed; inset: 0; width: 100%; height: 100%; border: 0; }`;

const webPage = (title: string, content: string, lang = 'en', headers?: Record<string, string>): Reply =>
  page(
    `<!doctype html>
<html lang="${lang}">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width, initial-scale=1">
  <title>${escapeHtml(title)}</title>
  <style>${STYLE}</style>
  <main><h1>${escapeHtml(title)}</h1>${content}</main>
</html>`,
    headers,
  );

function privacyPolicy(call: Call): Reply {
  const { qk_app_name } = namedApp(call, 'dom');
  if (call.form.text('document') !== 'privacy_policy') throw new Failure(404, 'Unknown document');
  const asked = call.form.text('lang');
  const lang = Object.hasOwn(privacy, asked) ? (asked as keyof typeof privacy) : 'en';
  const { title, paragraphs } = privacy[lang];
  const texts = paragraphs.map((text) => `<p>${escapeHtml(text.replace('%name%', () => qk_app_name))}</p>`);
  return webPage(title, texts.join(''), lang);
}

function appStores(call: Call): Reply {
  const app = namedApp(call, 'app');
  const google = `https://play.google.com/store/apps/details?id=${packageId(app)}`;
  const apple = `https://apps.apple.com/search?term=${encodeURIComponent(app.qk_app_name)}`;
  const links = `<p><a href="${apple}">App Store</a></p><p><a href="${google}">Google Play</a></p>`;
  return webPage(`Get ${app.qk_app_name}`, links);
}

/** The document may lie in the file storage, which only hands it out as a download. */
function viewer(address: string): Reply {
  if (!/^https?:\/\//.test(address)) throw new Failure(400, 'Invalid address');
  return webPage(
    'Document',
    `<p id="state">One moment …</p>
    <script>
      fetch(${inScript(address)})
        .then((response) => (response.ok ? response.arrayBuffer() : Promise.reject(response.status)))
        .then((content) => {
          const frame = document.createElement('iframe');
          frame.src = URL.createObjectURL(new Blob([content], { type: 'application/pdf' }));
          document.body.append(frame);
        })
        .catch(() => (document.getElementById('state').textContent = 'This document can’t be shown.'));
    </script>`,
  );
}

/** Devices that can't ask the file storage get its pictures here, and nothing that could run as a page. */
function storedPicture({ state, form }: Call): Reply {
  const address = form.text('url');
  const { host, pathname, searchParams } = new URL(URL.canParse(address) ? address : 'none:');
  const name = decodeURIComponent(pathname.split('/o/')[1] ?? '');
  const stored = host === `localhost:${state.ports.hosted}` ? state.hosted.storage.get(name) : undefined;
  const type = stored?.metadata.contentType ?? '';
  if (!stored || !/^image\/(?!svg)/.test(type) || stored.downloadTokens !== searchParams.get('token'))
    throw new Failure(404, 'No such picture');
  return new Reply(stored.content, type, { 'x-content-type-options': 'nosniff' });
}

/** The places of the administration to which the station's side menu leads. */
const PLACES: Record<string, { en: string; de: string }> = {
  'statistics-app-clicks': { en: 'Statistics', de: 'Statistik' },
  getPushs: { en: 'Push messages', de: 'Push-Nachrichten' },
  getSocialUsers: { en: 'Customers', de: 'Kunden' },
};
const NO_ADMINISTRATION = {
  en: 'This page belongs to the administration of the business, which the demo doesn’t have.',
  de: 'Diese Seite gehört zur Verwaltung des Betriebs. Die Demo hat keine.',
};

/** Where staff would keep the business's data. The address holds their login tokens, which must not travel on. */
function administration({ form, matched: [locale] }: Call): Reply {
  const lang = locale.startsWith('de') ? 'de' : 'en';
  const { u, u2, ...link } = form.fields;
  const title = own(PLACES, form.text('nav'))?.[lang] ?? (new URLSearchParams(link).toString() || 'Administration');
  return webPage(title, `<p>${NO_ADMINISTRATION[lang]}</p>`, lang, { 'referrer-policy': 'no-referrer' });
}
