import { modal } from '../../library/ui/modal';
import type { Modal } from '../../library/ui/modal/options';
import { isOff, isOn } from '../../pure/flag';
import { largeButtons } from './buttons';
import type { Form } from './form';
import { focusFirstField, saveByEnter } from './keyboard';
import { showStep } from './layout/step-buttons';
import { openFirstTab, tabsOf } from './layout/tabs';

/** Fields that set themselves up when they are in the page have this long before their tab takes them out again. */
const SETTLING = 50;
/** What fields report before this is their own doing. */
const FIRST_CHANGE = 200;

/** Opens the dialog of a form. */
export function openDialog(form: Form, attributes: Record<string, any>): Modal {
  const { args, save_container } = form;
  if (form.$HIDDEN_CONTAINER) {
    save_container.addClass('is-settling');
    setTimeout(() => {
      save_container.removeClass('is-settling');
      openFirstTab(form);
      focusFirstField(form);
    }, SETTLING);
  } else openFirstTab(form);

  args.top_buttons = form.top_buttons;
  const dialog = modal.new(form.title, save_container, !isOff(args.cancel), form.btns, () => form.onCancel(), args);
  form.popup = dialog;
  if (isOn(args.groups_left)) dialog.find('.vrel-modal-container').removeClass('p-10');
  dialog.data('form', form).attr({ 'data-form-id': form.id, ...attributes });
  dialog.toggleClass('with-tabs', tabsOf(form).length > 1);
  moveToFooter(form);
  if (form.isMobile && (!isDeviceApp || isOn(args.append_button))) {
    dialog.addClass('with-large-buttons').append(largeButtons(form));
    save_container.css('padding-bottom', 0);
  }
  showStep(form);
  saveByEnter(form);
  if (!form.$HIDDEN_CONTAINER) focusFirstField(form);
  setTimeout(() => {
    form.triggerOnChange = true;
  }, FIRST_CHANGE);
  return dialog;
}

export function moveToFooter({ popup, save_container }: Form): void {
  popup?.find('.vrel-modal-buttons').append(save_container.find('.append-me-to-footer'));
}
