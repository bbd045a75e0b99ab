import type { Unset } from '../../../../pure/nothing';
import { getText } from '../../../core/get-text';
import { btn } from '../../elements/button';
import { alert as notice } from '../../elements/display/alert';
import type { Content } from '../../elements/element';
import { popup } from '../../popup';
import type { Modal } from '../options';

type Text = string | Record<string, string>;
const shown = (text?: Text): string => getText(text, true);

interface Question {
  /** "Are you sure?", unless it says more. */
  title?: Content;
  text?: Content;
  /** The word for yes. */
  yes?: string;
  onNo?: (() => void) | Unset;
}

/** Asks "Are you sure?" in a popup, which closes by itself. */
export function askFirst(onYes: () => void, { title, text, yes, onNo }: Question = {}): void {
  popup.classic(title || label('are_you_sure'), text, true, [btn('danger', yes || label('yes'), onYes)], '', '', onNo);
}

/** For plug-ins. */
export function are_you_sure(
  onYes?: (() => void) | Unset,
  onNo?: (() => void) | Unset,
  text?: Content,
  _unused?: unknown,
  title?: Content,
): void {
  askFirst(() => onYes && onYes(), { title, text, onNo });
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
  return vrel.modal.new(shown(title), message, notCancellable !== true, buttons, null, options);
}
