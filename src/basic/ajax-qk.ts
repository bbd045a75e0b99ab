import { isOn } from '../pure/flag';
import { commonHeaders, loginTokens, sendable, stationKeys } from '../pure/request-headers';
import { cloudUrl } from '../pure/server-bases';

/**
 * The older way to ask the cloud host, kept for the content of stations and checked-in guests. It sends the headers of
 * every session at once and hands the pending request back.
 */
export function ajax_qk(data: Record<string, any>, useGET?: unknown, headers?: Record<string, string>): JQuery.jqXHR {
  return $.ajax({
    url: cloudUrl('qkApi', host()),
    method: isOn(useGET) ? 'GET' : 'POST',
    data,
    headers: sendable({ ...stationKeys(), ...loginTokens(), ...commonHeaders(timezone), ...headers }),
    dataType: 'json',
  });
}

/** In a group app a guest may be checked in at the member whose start view is open. */
function host(): string | undefined {
  const shown = globalThis.pApi_fqdn;
  const isSessionOfShown =
    shown &&
    vrel.platforms.groupapp.helpers.isGroupApp() &&
    login.isLoggedIn() &&
    vrel.app.isWhiteLabelActive() &&
    hotel === shown.split('.')[0];
  return isSessionOfShown ? shown : fqdn || shown;
}
