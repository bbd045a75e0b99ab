import { isSafeName } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Columns } from '../../forms/definition';

/** The form of a customer's profile. */
export function getProfileForm(
  withPassword?: boolean | Unset,
  withoutCustomFields?: boolean | Unset,
  withPhoto?: boolean | Unset,
): Columns {
  const columns: Columns = {
    displayName: { type: 'text', label: label('new_displayName'), placeholder: label('new_name') },
    address: {
      type: 'address',
      label: label('new_address'),
      placeholder: label('street'),
      address_put_zip_code: 'plz',
      address_put_city: 'city',
      address_put_country: 'country',
      address_get_street_only: true,
    },
    plz: { type: 'text', label: label('new_plz'), formWidth: '30%', mobileWidth: '30%' },
    city: {
      type: 'text',
      label: label('new_city'),
      placeholder: label('new_city'),
      formWidth: '70%',
      mobileWidth: '70%',
    },
    country: { type: 'select', label: label('new_country'), values: 'countries', allowEmpty: true },
    email: { type: 'text', label: label('new_email'), placeholder: label('new_email'), validate: 'email' },
    phoneNumber: {
      type: 'text',
      label: label('new_phoneNumber'),
      helper: label('new_phoneNumber_helper'),
      show_helper: true,
      allowEmpty: true,
    },
  };
  const password = label('your_password');
  if (isOn(withPassword))
    columns.password = { type: 'password', label: password, placeholder: password, show_helper: true };
  if (isOn(withPhoto)) columns.photoURL = { type: 'croppie', label: label('new_photoURL'), show_helper: true };
  for (const column of Object.values(columns)) column.edit = true;
  return isOn(withoutCustomFields) ? columns : { ...columns, ...ownColumns() };
}

/** What the business asks its customers beside the usual, in the order that it has chosen. */
export function ownColumns(): Columns {
  const rows: Record<string, any> = own(localCache, 'crm_custom_fields') ?? {};
  const sorted = Object.values(parseJson(global_settings.crm_custom_sort)).map(String);
  const columns: Columns = {};
  for (const id of new Set([...sorted, ...Object.keys(rows)])) {
    const row = own(rows, id);
    if (!row || !isSafeName(String(row.field_id))) continue;
    const { input_icon: _, ...column } = parseJson(row.field_data);
    const flags = { edit: isOn(column.edit), edit_if_empty: isOn(column.edit_if_empty), new: isOn(column.new) };
    // Browsers would offer the allergies of one guest to the next.
    columns[row.field_id] = { autocomplete: 'off', ...column, ...flags, label: column.name };
  }
  return columns;
}
