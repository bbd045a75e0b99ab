import { btn } from '../../../../library/ui/elements/button';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { img } from '../../../../library/ui/elements/img';
import { isOn } from '../../../../pure/flag';
import { askToSign } from '../../../pickers/signature';
import { isParked, readParked } from '../../../ui/files/parked';
import type { Form } from '../../form';
import { labelText } from '../../layout/label';
import { optionsOf } from '../../options';
import { refuse } from '../../saving/errors';
import { forgetUpload, markUploaded, missingPicture, storeFirst, uploadedAddress } from '../../saving/uploads';

/** A button that opens the pad, below what was signed. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const invitation = `${icon(globalThis.icon.edit)} ${labelText(form) || label('please_sign')}`;
  const preview = div('signature-preview');
  const ask = (): void => {
    form.shownErrors.toast?.close(); // it would lie over the pad
    askToSign({ onConfirm: confirmed, tooltip: option('signature_tooltip') });
  };
  const button = btn('kesto-btn-100 button-bigger', '', ask);
  const container = div('signature-container', [preview, div('signature-buttons', button)]);
  const colours = { background: option('signature_button_background'), color: option('signature_button_color') };
  for (const [name, colour] of Object.entries(colours))
    if (colour) button[0].style.setProperty(name, colour, 'important');

  function show(picture?: string): void {
    preview.empty().append(picture ? pictureOf(picture) : []);
    button.toggleClass('button-blue', !!picture).toggleClass('button-green', !picture);
    button.empty().append(picture ? newElement('span', label('signature_edit')) : invitation);
  }

  function confirmed(picture: string, isDrawn: boolean): void {
    forgetUpload(container);
    container.attr({ 'data-signed': Number(isDrawn), 'data-url': isDrawn ? picture : null });
    show(isDrawn ? picture : undefined);
    form.helpers.changed(container);
    if (isOn(option('callback_after_sign')))
      form.popup?.find('.vrel-modal-footer-btn.button-green').first().trigger('click');
  }

  const value = String(form.helpers.getVal() || '');
  // A form that uploads nothing only notes whether somebody has signed.
  const stored = ['', '0', '1'].includes(value) ? undefined : value;
  if (stored) markUploaded(container.attr({ 'data-signed': 1, 'data-url': 'noneed' }).data('wasStored', true), stored);
  show(stored);
  return container;
}

function pictureOf(address: string): JQuery {
  const attributes = { alt: label('signature') };
  if (!isParked(address)) return img(address).attr(attributes);
  const picture = newElement('img').attr(attributes);
  readParked(address, picture);
  return picture;
}

export function collect(form: Form): string | number | undefined {
  if (form.easyCollectActive) return '';
  const container = form.form_collect.current.find('.signature-container');
  const drawing = container.attr('data-url');
  if (!drawing && isOn(form.helpers.getOption(container, 'required'))) refuse(form, 'required');
  if (drawing) storeFirst(form, missingPicture(container, drawing, container.attr('data-folder')));
  if (!form.onCollectUploadFiles) return drawing ? 1 : 0;
  // Left out of the values, a signature that was wiped would stay in the record.
  return uploadedAddress(container) ?? (!drawing && container.data('wasStored') ? '' : undefined);
}

export const example = 'https://files.example/o/uploads%2Fk3Vq8ZtR-Z-thumbnail.jpg';
