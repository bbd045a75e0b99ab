import { getText } from '../../../../library/core/get-text';
import { attr, div } from '../../../../library/ui/elements/element';
import { part } from '../../../../library/ui/elements/part';
import { icons } from '../../../../library/ui/icons/icons';
import { toast } from '../../../../library/ui/toast';
import { isOn } from '../../../../pure/flag';
import type { CustomerProfile } from '../../../../types/customer';
import type { Column } from '../../../forms/definition';
import type { Form } from '../../../forms/form';
import { newForm } from '../../../forms/new-form';
import { selectField } from '../../../ui/controls/select';
import { ownColumns } from '../../profile/columns';
import { FOR_ADDRESS, field } from '../parts';
import { markControlWrong } from './mark-wrong';

/** What a business may switch on, each with what browsers fill it from. */
const FURTHER = {
  phoneNumber: () =>
    field('phoneNumber', 'text', 'kesto-icon-phone-device', 'new_phoneNumber', {
      autocomplete: 'tel',
      inputmode: 'tel',
    }),
  address: () => field('address', 'text', '', 'new_address', { autocomplete: 'street-address' }),
  // Many countries have letters, blanks or dashes in it, which a number field drops.
  plz: () => field('plz', 'text', '', 'new_plz', { autocomplete: 'postal-code' }),
  city: () => field('city', 'text', '', 'new_city', { autocomplete: 'address-level2' }),
  country: countryField,
};
type Further = keyof typeof FURTHER;

const [REQUIRED, OPTIONAL] = [1, 2];
const switchOf = (name: Further): number =>
  isOn(global_settings[`appflow_disable_${name}`]) ? 0 : Number(global_settings[`appflow_register_${name}`]);

/** The first step of a registration. `read` hands the profile on when nothing is missing, and else says what is. */
export function personStep(): { blocks: JQuery; read(next: (profile: CustomerProfile) => void): void } {
  const further = (Object.keys(FURTHER) as Further[]).filter((name) => [REQUIRED, OPTIONAL].includes(switchOf(name)));
  const own = ownFields();
  const blocks = div('', [
    field('fullname', 'text', 'kesto-icon-edit2', 'new_displayName', { autocomplete: 'name' }),
    field('email', 'text', 'kesto-icon-email', 'your_email', FOR_ADDRESS),
    further.map((name) => FURTHER[name]()),
    own && div('kesto-account-own-fields', own.container),
  ]).children();
  const control = (name: string): JQuery => blocks.children(`[name="${name}"]`);
  const typed = (name: string): string => String(control(name).val() ?? '');

  const read = (next: (profile: CustomerProfile) => void): void => {
    const required = [
      ['fullname', label('please_enter_your_name')],
      ['email', label('please_enter_your_email_address')],
      ...further
        .filter((name) => switchOf(name) === REQUIRED)
        .map((name) => [name, `${label('missing')} ${label(`new_${name}`)}`]),
    ];
    const [missing, complaint] = required.find(([name]) => !typed(name).trim()) ?? [];
    toast.closeAll(); // the last complaint may have been dealt with
    if (missing) {
      toast.new(complaint, icons.close, 'wl');
      markControlWrong(control(missing).trigger('focus'), complaint);
      return;
    }
    const profile: CustomerProfile = { displayName: typed('fullname'), email: typed('email').replace(/\s/g, '') };
    for (const name of further) if (name !== 'country') profile[name] = typed(name);
    const country = typed('country') || global_settings.appflow_default_country;
    if (country) profile.country = country;
    if (own) own.collect((values) => next({ ...values, ...profile }));
    else next(profile);
  };
  return { blocks, read };
}

/** Its empty choice stands in for a placeholder. */
function countryField(): JQuery {
  const list = selectField({ name: 'country', source: 'countries', select_empty: true });
  list.children().first().text(label('new_country'));
  attr(list, { designer: 'login_username', 'aria-label': label('new_country'), autocomplete: 'country' });
  return part('div', 'login_username_container', { class: 'kesto-account-field' }, list);
}

function ownFields(): Form | undefined {
  const asked = Object.entries(ownColumns()).filter(([, column]) => isOn(column.enable_register_page));
  if (!asked.length) return undefined;
  const columns = Object.fromEntries(asked.map(([key, column]) => [key, withLabelInside(column)]));
  const form = newForm({ columns, container_no_padding: true });
  for (const list of form.container.find('select'))
    $(list)
      .children('[value=""]')
      .text(list.ariaLabel ?? '');
  return form;
}

/** A line and a list that may stay empty look like the fields above them. What is more, or explained, needs its label. */
function withLabelInside(column: Column): Column {
  const hasRoom = column.type === 'text' || (column.type === 'select' && isOn(column.allowEmpty));
  return hasRoom && !getText(column.helper)
    ? { ...column, label: '', noLabel: true, placeholder: column.label }
    : column;
}
