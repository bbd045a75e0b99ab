import type { Unset } from '../../../../pure/nothing';
import { getText } from '../../../core/get-text';
import { btn } from '../../elements/button';
import { alert as notice } from '../../elements/display/alert';
import type { Content } from '../../elements/element';
import { popup } from '../../popup';
import { newModal } from '../new';
import type { Modal } from '../options';

type Text = string | Record<string, string>;
const shown = (text?: Text): string => getText(text, true);

/** Asks in a popup, which closes by itself. */
export function are_you_sure(
  onYes?: (() => void) | Unset,
  onNo?: (() => void) | Unset,
  text?: Content,
  _unused?: unknown,
  title?: Content,
): void {
  const yes = btn('danger', label('yes'), () => onYes && onYes());
  popup.classic(title || label('are_you_sure'), text, true, [yes], '', '', onNo);
}

export function alert(
  alertClasses: string | Unset,
  title: Text,
  text: Text,
  buttons?: JQuery[] | Unset,
  notCancellable = false,
  iconClasses?: string | Unset,
): Modal {
  const message = notice(`${alertClasses || ''} lato`, shown(text), iconClasses);
  const options = { cancel_btn_text: label('close'), no_fullscreen: true };
  return newModal(shown(title), message, notCancellable !== true, buttons, null, options);
}
