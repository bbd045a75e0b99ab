import { barDialogs } from '../../../library/ui/modal/stack';
import { askFirst } from '../../../library/ui/modal/templates/messages';
import { whenRemoved } from '../../ui/when-removed';

/**
 * On a phone the bar begins right below the button of a form: a tap that slips must not take away what somebody has
 * filled in.
 */
export function askBeforeLoss(form: JQuery): JQuery {
  const stop = (): void => document.removeEventListener('click', ask, true);
  const ask = (event: Event): void => {
    const entry = (event.target as Element).closest<HTMLElement>('.kesto-element-bars-entry');
    if (!entry || !barDialogs().has(form[0]).length) return;
    event.stopPropagation();
    const leave = (): void => {
      stop();
      entry.click();
    };
    askFirst(leave, { text: label('settings_button_switch_text') });
  };
  form.one('input', () => document.addEventListener('click', ask, true));
  whenRemoved(form, stop);
  return form;
}
