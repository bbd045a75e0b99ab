import { ask } from '../../../library/server/ask';
import { newElement } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import { popup } from '../../../library/ui/popup';
import { HOSTS } from '../../../pure/deployment';
import type { Unset } from '../../../pure/nothing';
import { safeUrl } from '../../../pure/safe-url';
import { getUrlParameter } from '../../../pure/url-parameter';
import type { Fields } from '../../../types/request';
import { copyText } from '../../ui/copy';

/** Opens a station page for whom a plug-in's endpoint lets in. It answers with an address that holds an access token. */
export function accessStation(endpoint: string, fields?: Fields | Unset): void {
  const failed = (): void => popup.unknown_error();
  const answered = (reply: any): void => {
    const address = safeUrl(reply?.token || '');
    if (!address) failed();
    else if (isDeviceApp) external(address);
    else showInDialog(location.host.includes(HOSTS.developerWeb) ? forDeveloper(address) : address);
  };
  ask({ to: 'plugin', target: endpoint, fields, answered, failed });
}

/** The same page with the code that is being worked on, and at hand for a tab of its own. */
function forDeveloper(address: string): string {
  const config = encodeURIComponent(getUrlParameter('config') ?? '');
  const query = address.split('?').slice(1).join('?');
  const local = `${location.protocol}//${HOSTS.developerWeb}/?config=${config}&${query}`;
  copyText(local);
  return local;
}

function showInDialog(address: string): void {
  const frame = newElement('iframe').attr({ src: address, title: label('dashboard'), 'data-second-session': 1 });
  const options = { width: innerWidth - 100, cancel_btn_text: label('close') };
  modal.new('&nbsp;', frame, true, [], null, options).addClass('station-access');
}
