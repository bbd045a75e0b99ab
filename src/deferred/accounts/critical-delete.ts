import { btn } from '../../library/ui/elements/button';
import { alert } from '../../library/ui/elements/display/alert';
import { div } from '../../library/ui/elements/element';
import { icon } from '../../library/ui/elements/icon';
import { icons } from '../../library/ui/icons/icons';
import { modal } from '../../library/ui/modal';
import { newForm } from '../forms/new-form';

const WORDS = ['Löschen', 'Delete'];

/** Asks for a typed word and the user's password before something is destroyed. */
export function criticalDelete(onConfirmed: () => void): void {
  const secure = {
    type: 'text',
    new: true,
    required: true,
    formWidth: '100%',
    label: label('delete_sure_text2_label'),
    input_icon: 'ion-locked',
  };
  const form = newForm({ columns: { secure }, container_no_padding: true });
  const go = btn('button-red', `${label('continue')} ${icon(icons.confirm)}`, () =>
    form.collect((values) => {
      if (!WORDS.includes(values.secure)) {
        window.alert(label('try_again'));
        return;
      }
      modal.closeLast();
      vrel.user.verifyPassword(onConfirmed);
    }),
  );
  const warning = alert('alert-danger', label('delete_sure_text2'), icons.trash);
  const content = div('', [warning, form.container.addClass('m-top-20')]);
  modal.new(label('are_you_sure'), content, true, [go], null, { no_fullscreen: true });
}
