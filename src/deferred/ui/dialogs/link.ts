import { btn } from '../../../library/ui/elements/button';
import { iconText } from '../../../library/ui/elements/display/tiles';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { modal } from '../../../library/ui/modal';
import { escapeHtml } from '../../../pure/escape-html';
import { safeUrl } from '../../../pure/safe-url';
import { copyBtnWithText } from '../copy';

/** Shows an address to open or to copy. */
export function link(url: string): void {
  const address = safeUrl(url);
  const open = (): unknown => address && window.open(address, '_blank', 'noopener');
  const line = newElement('a', escapeHtml(url)).on('click', (event) => {
    event.preventDefault();
    open();
  });
  const buttons = [
    btn('button-new-blue', `${label('open')} ${icon('fa fa-external-link')}`, open),
    copyBtnWithText(url),
  ];
  const content = [
    iconText('ion-earth', label('link')),
    newElement('pre', line, 'link-pre'),
    div('text-right link-buttons', buttons),
  ];
  const options = {
    headerClass: 'button-link',
    headerFontClass: 'color-white',
    cancel_btn_text: label('close'),
    no_fullscreen: true,
  };
  modal.new(label('link'), content, true, [], null, options);
}
