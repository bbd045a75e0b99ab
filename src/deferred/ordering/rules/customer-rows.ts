import { getText } from '../../../library/core/get-text';
import { newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { asText } from '../../../pure/as-text';
import { IP_LOOKUP } from '../../../pure/deployment';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { isTemporaryAddress } from '../../../pure/rows/customer';
import { guarded } from '../../../pure/run-all';
import type { OrderRow } from '../../../types/orders';
import type { Column } from '../../forms/definition';
import { withLineBreaks } from '../../forms/fields/line-breaks';
import { choicesOf, choiceWords, readChoice } from '../../forms/fields/select/choices';
import { namedSources } from '../../forms/named-sources';
import { onDemand } from '../../on-demand';
import { rowsOf } from '../../rows/cached-rows';
import { getCountryName } from '../../texts/tables';
import { getFileInformation } from '../../ui/files/chip';

/** A text is shown as it was written. What answers a click by itself isn't copied. */
export type CustomerRow = [title: string, value: string | JQuery, noCopy?: boolean];

/** Guests write what they like into their data, also records where a text belongs. */
export function customerText(value: unknown): string {
  if (isUnset(value)) return '';
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

function row(key: string, value: unknown, shown = (text: string): CustomerRow[1] => text, noCopy = false) {
  return (isUnset(value) ? [] : [[label(key), shown(customerText(value)), noCopy]]) as CustomerRow[];
}

/** What is known of the customer, in the order in which staff read it. */
export function customerRows(info: Record<string, unknown>, order: Partial<OrderRow>): CustomerRow[] {
  return [
    ...row('customer_no', info.fb_uid, (id) => id.slice(0, 12).toUpperCase()),
    ...row('new_displayName', info.displayName || order.USERNAME),
    ...row('new_email', !isTemporaryAddress(customerText(info.email)) && info.email, fixEmailDomain),
    ...row('new_address', info.address),
    ...row('new_city', info.city),
    ...row('new_plz', info.plz),
    ...row('new_COUNTRY', order.COUNTRY || info.COUNTRY, (code) => getCountryName(code) ?? ''),
    ...row('new_phoneNumber', info.phoneNumber),
    ...row('new_photo', info.photoURL, (address) => getFileInformation(address).css('max-width', 120), true),
    ...Object.entries(info).flatMap(([key, value]) => (isUnset(value) ? [] : profileFields(key, value, info))),
    ...row('new_LANGUAGE', info.LANGUAGE, (code) => getLanguage(code)[0] ?? ''),
  ];
}

/** What is known of the device. */
export function deviceRows(info: Record<string, unknown>): CustomerRow[] {
  return [
    ...row('new_timezone', info.timezone),
    ...row('new_IP_ORIGIN', info.IP_ORIGIN, ipAddress, !!IP_LOOKUP.page),
    ...row('new_USER_AGENT', info.USER_AGENT, device),
  ];
}

/** What a customer has told in a field of the business, in words: of a choice its code is stored. */
export function inWords(key: string, info: Record<string, unknown>): string {
  const told = asText(info[key]); // plug-ins may store a list
  const [field] = profileFields(key, told, info);
  return field ? String(field[1]) : told;
}

/** The fields that the business has added to its customers' profiles. */
function profileFields(key: string, value: unknown, info: Record<string, unknown>): CustomerRow[] {
  const fields = Object.values(rowsOf('crm_custom_fields') ?? {});
  return fields
    .filter((field) => String(field?.field_id) === key)
    .map(({ field_data }) => {
      const column = parseJson(field_data);
      return [customerText(getText(column.name)), asInForm(column, customerText(value), info)];
    });
}

/** What the customer has typed or chosen, in the words of the form. */
function asInForm(column: Column, stored: string, data: Record<string, unknown>): string {
  const { type, delimiter } = column;
  if (type === 'textarea') return withLineBreaks(stored);
  if (type === 'boolean' && ['0', '1'].includes(stored)) return label(stored === '1' ? 'yes' : 'no');
  if (type !== 'select' && type !== 'list') return stored;
  const choices = guarded(() => choicesOf({ data, form_data: namedSources() }, column)) ?? {};
  const offered = Object.entries(choices).map(([key, choice]) => readChoice(key, choice, type));
  const chosen = type === 'list' ? stored.split(delimiter || ',') : [stored];
  const wordsOf = (code: string) => choiceWords(offered.find(({ value }) => value === code)?.words) || code;
  return chosen.map(wordsOf).join(', ');
}

/** Behind the customer's own address stand those of the servers on the way. */
function ipAddress(list: string): string | JQuery {
  const [address] = list.split(',');
  if (!IP_LOOKUP.page) return address;
  const page = new URL(IP_LOOKUP.page);
  page.searchParams.set('ip', address);
  return newElement('a').attr({ href: page.href, target: '_blank', rel: 'noopener noreferrer' }).text(address);
}

function device(userAgent: string): JQuery {
  const name = newElement('span');
  const words = (text = ''): Text => document.createTextNode(text);
  onDemand(
    'user-agent',
    ({ deviceOf }) => {
      const { vendor, model } = deviceOf(userAgent);
      const brand = vendor && icon(`fa fa-${vendor.toLowerCase().replace(/\W/g, '')}`);
      if (brand) name.append(words(`${vendor} `), brand, words(model && ` ${model}`));
      else name.text('Computer');
    },
    () => name.text(userAgent),
  );
  return name;
}
