import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { toast } from '../../../library/ui/toast';
import type { Unset } from '../../../pure/nothing';
import { putOnClipboard } from './clipboard';

/** Copies a text for the user, who is told whether it worked. */
export function copyText(text: string): void {
  if (putOnClipboard(text)) toast.templates.copied();
  else toast.new(label('failed'), icons.close, 'error');
}

const LOOK = 'button-bigger button-tab button-new-blue';
const words = (): string => `${label('copy')} ${icon('ion-arrow-right-c')}`;

/** A button that copies a text. */
export function copyBtnWithText(text: string, classes?: string | Unset): JQuery {
  return btn(classes || LOOK, words(), () => copyText(text));
}

/** A button that copies what a field holds at that moment, and shows it as selected. */
export function copyBtn(field: JQuery): JQuery {
  return btn(LOOK, words(), () => {
    field.trigger('focus').trigger('select');
    copyText(String(field.val() ?? ''));
  });
}

/** The small mark behind a text that can be copied. */
export function copySymbol(text: string): JQuery {
  const symbol = newElement('i', '', `${icons.copy} kesto-ele-copy-symbol`, { 'aria-label': label('copy') });
  return asButton(symbol).on('click', () => copyText(text));
}
