import { btn } from '../elements/button';
import { icon } from '../elements/icon';
import { icons } from '../icons/icons';
import { copyText } from './copy-text';

/** A button that copies a text for the user. */
export function copyBtnWithText(text: string, classes = 'button-bigger button-tab button-new-blue'): JQuery {
  const word = vrel.helpers.getText({ en: 'Copy', de: 'Kopieren' });
  return btn(classes, `${word} ${icon('ion-arrow-right-c')}`, () => {
    if (copyText(text)) vrel.toast.templates.copied();
    else vrel.toast.new(label('failed'), icons.close, 'error');
  });
}
