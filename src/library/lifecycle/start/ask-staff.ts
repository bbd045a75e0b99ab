import { forgetLoginAddress, LOGIN_LINK } from '../../../pure/login-address';
import { isSecondSession } from '../../../pure/plain-store';
import { isAsked, isPresent, textParameter } from '../../../pure/url-parameter';
import { storage } from '../../core/storage';
import { awaitWords } from '../../texts/localizations';
import { askFirst } from '../../ui/modal/templates/messages';
import { isLastLogin } from '../session/last-login';
import { chooseRoute } from './route';

/**
 * Anybody can write a link, and one that ends the session of a station leaves a kitchen without orders. So its staff are
 * asked first. If they stay, the page starts anew without the link.
 */
export function askStaff(next: () => void): void {
  const isStation = login.qk_auth_setted() && storage.get('room') === 'station' && !isSecondSession();
  if (isDeviceApp || !isStation || !(opensForGuests() || logsInOthers())) {
    next();
    return;
  }
  const stay = (): void => {
    forgetLoginAddress();
    for (const name of ['pub', 'websimulator', 'xsimulator']) removeUrlParameter(name);
    location.reload();
  };
  const question = { text: label('logout_text'), yes: label('logout'), onNo: stay };
  awaitWords(languages.activeLang, () => askFirst(next, question));
}

const opensForGuests = (): boolean => isPresent('pub') || isAsked('websimulator') || isAsked('xsimulator');

/** Some devices open one link each morning, and have nobody to answer. */
function logsInOthers(): boolean {
  if (!['station', 'modal.login'].includes(chooseRoute())) return false;
  if (textParameter('darida')) return !storage.get('darida'); // the platform hands out a new one for each visit
  const { hotel, room, name } = LOGIN_LINK;
  return !isLastLogin(...(isPresent('las') ? ['las'] : [hotel, room, name]).map(textParameter));
}
