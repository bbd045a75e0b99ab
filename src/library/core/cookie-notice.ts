import { escapeHtml } from '../../pure/escape-html';
import { own } from '../../pure/own';
import { safeUrl } from '../../pure/safe-url';
import { getUrlParameter } from '../../pure/url-parameter';
import { storage } from './storage';

const DEFAULT_PRIVACY_PAGE = '/en-us/privacy-policy';

const TEXTS = {
  why: {
    en: 'We use cookies to ensure you get the best user experience.',
    de: 'Wir verwenden Cookies, um sicherzustellen, dass du die bestmögliche Benutzererfahrung erhältst.',
  },
  using: { en: 'By continuing to use', de: 'Durch die weitere Nutzung von' },
  agree: {
    en: (link: string) => `you agree to the <a href="${link}">Privacy Policy</a>.`,
    de: (link: string) => `stimmst du der <a href="${link}">Datenschutzerklärung</a> zu.`,
  },
};

/** Asks once whether the guest accepts that the app stores values on the device. Offered to plug-ins. */
export function notice(): void {
  const privacyPage = own(globalThis.$Links, 'privacy-policy') || DEFAULT_PRIVACY_PAGE;
  if (getUrlParameter('iframe') === '1' || privacyPage === 'none' || storage.get('cookie-accepted') === '1') return;

  const language = languages.activeLang === 'de' ? 'de' : 'en';
  const agree = TEXTS.agree[language](escapeHtml(safeUrl(privacyPage)));
  const bar = $('<div id="cookie-notice" class="button-new-dark">');
  const heading = $('<h4>').html(
    `${TEXTS.why[language]} ${TEXTS.using[language]} ${escapeHtml(location.host)} ${agree}`,
  );
  const accept = $('<button type="button">').html(label('accept'));
  const readMore = $('<button type="button">').html(label('read_more'));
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
