import { hasPicture } from '../../../pure/rows/row';
import type { Id } from '../../../types/content';
import { div } from '../../ui/elements/element';
import { img } from '../../ui/elements/img';
import { modal } from '../../ui/modal';
import type { Modal, ModalOptions } from '../../ui/modal/options';
import { fitOwnersMarkup } from '../owners-markup';

/** Ids of two content texts and of a picture. */
interface Details {
  name: Id;
  description: Id;
  pictureId: Id;
}

/** Opens the dialog that tells more of an offer or an article. One that isn't `cancellable` is left by its buttons. */
export function showDetails(
  { name, description, pictureId }: Details,
  cancellable: boolean,
  buttons: JQuery[],
  options: ModalOptions = {},
): Modal {
  const shown = hasPicture(pictureId) && img(picture.get(pictureId) ?? '').addClass('kesto-details-picture');
  const words = fitOwnersMarkup(div('kesto-details-words', locale(description)));
  const content = div('kesto-details', [shown, words]);
  const wayOut = buttons.length ? {} : { cancel_btn_text: label('close') };
  const dialog = modal.new(locale(name), content, cancellable, buttons, null, { ...wayOut, ...options });
  dialog.addClass('kesto-details-dialog').toggleClass('with-picture', !!shown);
  return dialog;
}
