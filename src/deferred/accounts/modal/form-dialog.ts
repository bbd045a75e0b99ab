import { btn } from '../../../library/ui/elements/button';
import { type Content, div } from '../../../library/ui/elements/element';
import type { Modal, ModalOptions } from '../../../library/ui/modal/options';
import type { Unset } from '../../../pure/nothing';
import type { Text } from '../../../types/content';
import type { Columns, Values } from '../../forms/definition';
import type { Form } from '../../forms/form';
import { newForm } from '../../forms/new-form';
import { askBeforeLoss } from './ask-before-loss';
import { accountDialog, form, submitButton } from './parts';

interface Wishes {
  /** The word on the button. */
  button: string;
  /** Gets the values when they are right. */
  submit(values: Values, form: Form): void;
  onCancel?: (() => void) | Unset;
  options?: ModalOptions | Unset;
}

/** The fields of a definition and their button, as a real form. */
export function columnsForm(columns: Columns, values: Values, button: Content, submit: Wishes['submit']): JQuery {
  const fields = newForm({ columns, values, isEdit: true, container_no_padding: true });
  const content = [fields.container, div('kesto-account-submit in-reach', submitButton(button))];
  return form(content, () => fields.collect((all: Values) => submit(all, fields))).attr('novalidate', '');
}

/** Such a form in a dialog. Phones show the button below the fields, wider screens its twin in the footer. */
export function openAccountForm(title: Text, columns: Columns, values: Values, wishes: Wishes): Modal {
  const content = askBeforeLoss(columnsForm(columns, values, wishes.button, wishes.submit));
  const twin = btn('button-green', wishes.button, () => content.trigger('submit'));
  const look = { ...wishes.options, buttons: [twin], onClose: wishes.onCancel, kind: 'social' };
  const dialog = accountDialog(title, div('kesto-account', content), look);
  dialog.addClass('kesto-account-form');
  return dialog;
}
