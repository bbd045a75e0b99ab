import { escapeHtml } from '../../../../pure/escape-html';
import { labelHtml } from '../../../../pure/label-html';
import type { Unset } from '../../../../pure/nothing';
import { alert } from '../../elements/display/alert';
import { newModal } from '../new';
import type { Modal } from '../options';
import { openDialogs } from '../stack';

const INFO = 'kesto-icon kesto-icon-info kesto-icon-big button-new-blue';

/** What went wrong, as a text key or, with `raw`, as a server said it. A second one at a time says nothing new. */
export function unknown_error(
  keyOrText?: string | Unset,
  iconClasses?: string | Unset,
  raw?: boolean | Unset,
): Modal | undefined {
  loader.stop();
  if (openDialogs().is('.unknown_error')) return undefined;
  let title = vrel.helpers.getText({ en: 'Unknown error', de: 'Unbekannter Fehler' });
  let text = vrel.helpers.getText({
    en: 'An unknown error has occurred. Either you do not have the required authorization or there is a issue with your account. For any assistance please contact our support.',
    de: 'Es ist ein unbekannter Fehler aufgetreten. Entweder fehlt dir die nötige Berechtigung oder es gibt ein Problem mit deinem Konto. Bitte wende dich an unseren Support, wenn du Hilfe brauchst.',
  });
  if (keyOrText) {
    title = raw ? label('error') : labelHtml(`title_${keyOrText}`);
    text = raw ? escapeHtml(keyOrText) : labelHtml(keyOrText);
  }
  if (text === 'not_allowed') text = label('not_allowed_err');
  const message = alert('button-no-bg b-radius-0 w-100 m-0 lato no-box-shadow', text, iconClasses || INFO);
  const dialog = newModal(title, message, true, [], null, { cancel_btn_text: label('close'), no_fullscreen: true });
  dialog.addClass('unknown_error');
  return dialog;
}

export function lost_connection(onClose?: (() => void) | Unset): Modal {
  const title = vrel.helpers.getText({ en: 'No connection', de: 'Keine Verbindung' });
  const text = vrel.helpers.getText({
    en: 'Unfortunately the connection to your application failed. Please try again later! If the problem still occurs after 5 minutes, please contact us and we will gladly help you.',
    de: 'Leider ist die Verbindung zu deiner Anwendung fehlgeschlagen. Bitte versuche es später noch einmal! Besteht das Problem nach 5 Minuten immer noch, melde dich bei uns, und wir helfen dir gern.',
  });
  return newModal(title, text, true, [], onClose, { no_fullscreen: true });
}

export function upload_error(maxMb?: number | string): void {
  loader.stop();
  const { getText } = vrel.helpers;
  const nothing = getText({ en: 'No files were uploaded.', de: 'Es wurden keine Dateien hochgeladen.' });
  const again = getText({
    en: 'It might be a server error. Please try to upload the files again.',
    de: 'Vielleicht liegt es am Server. Bitte versuche, die Dateien noch einmal hochzuladen.',
  });
  const limit = maxMb
    ? getText({ en: `The maximum size is ${maxMb}MB.`, de: `Die maximale Größe beträgt ${maxMb}MB.` })
    : getText({ en: 'The maximum size is 20MB per file.', de: 'Die maximale Größe beträgt 20MB pro Datei.' });
  const sentences = maxMb ? [nothing, again, limit] : [nothing, limit, again];
  newModal(getText({ en: 'Upload failed', de: 'Hochladen fehlgeschlagen' }), sentences.join(' '), true, [], null, {
    no_fullscreen: true,
  });
}
