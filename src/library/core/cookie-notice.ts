import { labelHtml } from '../../pure/label-html';
import { own } from '../../pure/own';
import { safeUrl } from '../../pure/safe-url';
import { getUrlParameter } from '../../pure/url-parameter';
import { storage } from './storage';

const DEFAULT_PRIVACY_PAGE = '/en-us/privacy-policy';

/** Asks once whether the guest accepts that the app stores values on the device. Offered to plug-ins. */
export function notice(): void {
  const privacyPage = own(globalThis.$Links, 'privacy-policy') || DEFAULT_PRIVACY_PAGE;
  if ($('#cookie-notice').length) return;
  if (getUrlParameter('iframe') === '1' || privacyPage === 'none' || storage.get('cookie-accepted') === '1') return;

  const bar = $('<div id="cookie-notice" class="button-new-dark">');
  const heading = $('<h4>').html(
    labelHtml('cookie_notice', { '%host%': location.host, '%link%': safeUrl(privacyPage) }),
  );
  const accept = $('<button type="button" class="kesto-btn">').html(label('accept'));
  const readMore = $('<button type="button" class="kesto-btn">').html(label('read_more'));
  accept.on('click', () => {
    storage.set('cookie-accepted', 1);
    bar.remove();
  });
  readMore.on('click', () => {
    loader.start();
    location.href = safeUrl(privacyPage);
  });
  bar.append(heading, accept, readMore).appendTo(document.body);
}
