import { storage } from '../../../library/core/storage';
import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { modal } from '../../../library/ui/modal';
import { isOn } from '../../../pure/flag';
import type { Form } from '../../forms/form';
import { newForm } from '../../forms/new-form';
import { selectField } from '../../ui/controls/select';
import { arrangeDashboard } from './layout-dialog';
import { type Switch, setSwitches } from './switches';

const TONE = 'localUser.sound';

/** What staff set for this device. The modules are the ones to honour it. */
export const settingsDialogs = {
  sound: {
    init(): void {
      const form = switchesForm(['station_sound']);
      const words = `<u>${label('func_a_sound')}</u> ${icon('ion-music-note')}`;
      const change = btn('button-no-bg button-small', words, () => {
        form.close();
        chooseTone();
      });
      form.container.append(div('kesto-block text-right', change));
      form.show();
    },
  },
  general: { init: (): void => switchesForm(['station_alert', 'show_connection_details']).show() },
  dashboard: { init: arrangeDashboard },
};

function switchesForm(names: Switch[]): Form {
  const look = { type: 'boolean', show_helper: true, bold: true, edit: true, formWidth: '100%' };
  const columns = Object.fromEntries(names.map((name) => [name, { ...look, label: name, helper: `${name}_text` }]));
  const values = Object.fromEntries(names.map((name) => [name, Number(isOn(app[name]))]));
  const onSaved = (chosen: Record<string, unknown>): void => {
    setSwitches(Object.fromEntries(names.map((name) => [name, isOn(chosen[name])])));
    form.close();
  };
  const form: Form = newForm({
    title: label('settings'),
    columns,
    values,
    onSaved,
    isEdit: true,
    container_no_padding: true,
  });
  return form;
}

function chooseTone(): void {
  const [first, end] = sounds.list;
  const numbers = Array.from({ length: end - first }, (_unused, index) => first + index);
  // A list, since numbers as keys would come before "ios".
  const tones = [{ value: 'ios', title: 'ios' }, ...numbers.map((value) => ({ value, title: `Sound ${value}` }))];
  const chosen = (): string => String(field.val());
  const play = (): void => sounds.add(chosen(), chosen(), true);
  const field: JQuery = selectField({
    name: 'sound',
    source: tones as any,
    selected: storage.get(TONE) || 'ios',
    onChange: play,
  });
  field.addClass('w-100').attr('aria-label', label('station_sound'));
  const save = btn('', 'save', () => {
    storage.set(TONE, chosen());
    play();
    modal.closeAll();
  });
  modal.new(label('please_choose'), field, true, [save], null, { no_fullscreen: true });
}
