import type SignaturePad from 'signature_pad';
import { setOff } from '../../library/ui/elements/as-button';
import { btn } from '../../library/ui/elements/button';
import { div } from '../../library/ui/elements/element';
import { modal } from '../../library/ui/modal';
import { isClosed } from '../../library/ui/modal/stack';
import type { Unset } from '../../pure/nothing';
import { askToSign } from '../pickers/signature';

const BUTTON = 'custom_modules-signature-button';

/** Opens a dialog in which a document is read and signed. Returns the block for the document: until it is there, nobody can sign. */
export function signatureModal(onDecline: (() => void) | Unset, onSign: ((picture: string) => void) | Unset): JQuery {
  const waiting = div('kesto-block kesto-is-loading');
  const content = div('kesto-module-document', waiting);
  const footer = div('kesto-module-signing');
  const options = { width: 1024, no_cancel_button: true };
  const dialog = modal.new(label('please_sign'), content, false, [], null, options).addClass('kesto-module-signature');
  dialog.find('.vrel-modal-buttons').append(footer);
  const isThere = (): boolean => content.contents().not(waiting).length > 0;
  const end = (tell: () => void): void => {
    if (isClosed(dialog)) return;
    modal.close(dialog, true);
    tell();
  };

  const offer = (): void => {
    const decline = btn(`${BUTTON} decline-signature button-grey`, label('module_decline'), () => {
      if (!decline.hasClass('deactivated')) modal.templates.are_you_sure(() => end(() => onDecline && onDecline()));
    });
    const accept = btn(`${BUTTON} accept-signature button-green`, label('module_accept_and_sign'), () => {
      if (!isThere() || accept.hasClass('active')) return;
      decline.addClass('deactivated');
      openPad(accept, cancelled, (picture) => end(() => onSign && onSign(picture)));
    });
    setOff(accept, !isThere());
    footer.empty().append(decline, accept);
  };
  const cancelled = (): void => {
    offer();
    footer.find('.accept-signature').trigger('focus');
  };
  offer();

  const arrival = new MutationObserver(() => {
    if (!isThere()) return;
    arrival.disconnect();
    waiting.remove();
    setOff(footer.find('.accept-signature'), false);
  });
  arrival.observe(content[0], { childList: true });
  return content;
}

/** The button itself becomes the place to sign. */
function openPad(area: JQuery, cancelled: () => void, signed: (picture: string) => void): void {
  let pad: SignaturePad | undefined;
  const confirm = btn('button-green', label('confirm'), () => pad && !pad.isEmpty() && signed(pad.toDataURL()));
  const place = div('', '', { role: 'group', 'aria-label': label('signature'), tabindex: -1 });
  area.removeClass('button-green').addClass('active').removeAttr('role href tabindex').empty();
  area.append(place, div('kesto-module-signing-buttons', [btn('button-grey', label('cancel'), cancelled), confirm]));
  setOff(confirm, true);
  place.trigger('focus'); // the button that had it is none any more
  askToSign({
    container: place,
    onPad(made) {
      pad = made;
      made.addEventListener('endStroke', () => setOff(confirm, false));
    },
  });
}
