import { escapeHtml } from '../../../../pure/escape-html';
import { labelHtml } from '../../../../pure/label-html';
import type { Unset } from '../../../../pure/nothing';
import { alert } from '../../elements/display/alert';
import type { Content } from '../../elements/element';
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
  let title = label('unknown_error');
  let text = label('unknown_error_ask_support');
  if (keyOrText) {
    title = raw ? label('error') : labelHtml(`title_${keyOrText}`);
    text = raw ? escapeHtml(keyOrText) : labelHtml(keyOrText);
  }
  if (text === 'not_allowed') text = label('not_allowed_err');
  const message = alert('button-no-bg b-radius-0 w-100 m-0 lato no-box-shadow', text, iconClasses || INFO);
  const dialog = notice(title, message);
  dialog.addClass('unknown_error');
  return dialog;
}

export function lost_connection(onClose?: (() => void) | Unset): Modal {
  const title = label('lost_connection_title');
  const text = label('lost_connection_text');
  return notice(title, text, onClose);
}

/** Without the name of a file, nothing at all was uploaded. */
export function upload_error(maxMb?: number | string | Unset, file?: string | Unset): void {
  loader.stop();
  const missing = file ? labelHtml('upload_error_file', { '%name%': file }) : label('upload_error_nothing');
  const again = label('upload_error_again');
  const limit = maxMb ? labelHtml('upload_error_limit', { '%size%': maxMb }) : label('upload_error_usual_limit');
  const sentences = maxMb ? [missing, again, limit] : [missing, limit, again];
  notice(label('upload_error_title'), sentences.join(' '));
}

/** Only tells something. Over a form, "Cancel" would seem to give up what was typed. */
export function notice(title: Content, content: Content, onClose?: (() => void) | Unset): Modal {
  return vrel.modal.new(title, content, true, [], onClose, { cancel_btn_text: label('close'), no_fullscreen: true });
}
