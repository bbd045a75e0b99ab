import { takeEarly } from './early';
import { fetchAnew } from './fetch-anew';

/** Downloads a file and hands its text out only when the content matches the published digest. */
export async function fetchChecked(
  address: string,
  digest: string | undefined,
  timeout?: number,
  isRepeat = false,
): Promise<string> {
  const content = await (isRepeat ? fetchAnew : fetchOnce)(address, timeout);
  if (!digest || digest !== (await digestOf(content))) throw new Error(`${address} does not match its digest`);
  return new TextDecoder().decode(content);
}

async function fetchOnce(address: string, timeout?: number): Promise<Uint8Array<ArrayBuffer>> {
  const early = await takeEarly<ArrayBuffer>(address)?.catch(() => undefined);
  return early ? new Uint8Array(early) : download(address, timeout);
}

export async function fetchJson(address: string): Promise<any> {
  return JSON.parse(new TextDecoder().decode(await download(address)));
}

/** Not by `fetch`: the web views of older phones refuse it the files of their own device. */
function download(url: string, timeout = 5000): Promise<Uint8Array<ArrayBuffer>> {
  const xhrFields = { responseType: 'arraybuffer' } as const;
  return new Promise((loaded, failed) => {
    $.ajax({ url, timeout, dataType: 'binary', xhrFields, cache: true, global: false })
      .done((content) => loaded(new Uint8Array(content)))
      .fail(({ status, statusText }) => failed(new Error(`${url}: ${status} ${statusText}`)));
  });
}

async function digestOf(content: Uint8Array<ArrayBuffer>): Promise<string> {
  return writeDigest(new Uint8Array(await crypto.subtle.digest('SHA-256', content)));
}

export const writeDigest = (hash: Uint8Array): string => `sha256-${btoa(String.fromCharCode(...hash))}`;

/** Runs a script's text in the page's global scope. What it throws reaches the page's error handler, not the caller. */
export function runScript(text: string, address: string): void {
  const script = document.createElement('script');
  script.text = `${text}\n//# sourceURL=${address}`;
  // Of a script that it can't read, the browser doesn't say which it is.
  const nameFile = ({ error }: ErrorEvent): void => {
    if (error instanceof SyntaxError) console.error(`${address} fails: ${error.message}`);
  };
  addEventListener('error', nameFile);
  document.head.append(script);
  removeEventListener('error', nameFile);
  script.remove();
}

/** Attaches a style sheet in place of an earlier version of the same file. Two plug-ins may each have a "style.css". */
export function attachStyle(address: string, digest?: string): HTMLLinkElement {
  const link = styleLink(address, digest);
  for (const old of document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]'))
    if (fileOf(old) === fileOf(link)) old.remove();
  return document.head.appendChild(link);
}

/** The browser fetches a sheet by itself, and so must check it too. Copies on a device go without: `file:` refuses it. */
export function styleLink(address: string, digest?: string): HTMLLinkElement {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: address });
  if (!digest) return link;
  // On the page's own host, that would add a header which our own download lacks: each would push the other out of the cache.
  if (new URL(link.href).origin !== location.origin) link.crossOrigin = 'anonymous';
  return Object.assign(link, { integrity: digest });
}

const fileOf = ({ href }: HTMLLinkElement): string => href.split('?')[0];
