import { HOSTS } from '../pure/deployment';
import { failedState, showServersWords } from '../pure/failed-request';
import { maskedJson } from '../pure/mask-secrets';

/** Work in the background, and services that the app can do without. */
const UNSHOWN = ['/visitor', '/location', '/api/whitelabel/get', 'R=polling', 'Polling/Poll', 'google'];

/**
 * Runs for every failed request of the page, after the request's own callbacks. It reports the failure, and shows it
 * unless the caller deals with that.
 */
export function requestFailed(_event: unknown, request: JQuery.jqXHR, settings: JQuery.AjaxSettings): void {
  if (globalThis.$KESTO_NO_AJAX_ERROR) {
    globalThis.$KESTO_NO_AJAX_ERROR = false;
    return;
  }
  const url = settings.url ?? '';
  if (url.includes('ErrorHandler')) return; // a report that fails would report itself for ever

  const state = failedState(request, url);
  const file = `<strong>${maskedJson(state)}</strong>${maskedJson(plain(settings))}`;
  vrel.errorHandler.set('ajaxError', file, 0, { target: url, responseText: state.responseText });

  if (settings.errorCallbackSet || UNSHOWN.some((part) => url.includes(part))) return;
  if (!showServersWords(request) && isCloud(url)) vrel.popup.no_internet();
}

/** The settings that say what was asked. Headers, which hold the session, are a record and stay out. */
function plain(settings: JQuery.AjaxSettings): object {
  return Object.fromEntries(Object.entries(settings).filter(([, value]) => /string|number|boolean/.test(typeof value)));
}

/** Whether the host of an app was asked. Other services may fail without a word, and so may the platform's web site. */
function isCloud(url: string): boolean {
  const domain = (globalThis.fqdn ?? '').split('.').slice(1).join('.');
  const isOurs = domain && new URL(url, location.href).host.endsWith(domain);
  return !!isOurs && ![HOSTS.mainWeb, '/CS', '/oApi'].some((part) => url.includes(part));
}
