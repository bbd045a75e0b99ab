import { getText } from '../../../library/core/get-text';
import { icon } from '../../../library/ui/elements/icon';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { withBreakTags, withLineBreaks } from '../../forms/fields/line-breaks';
import type { Cell, CellType } from './cell';
import { asRichText, asTyped, asWritten } from './markup';

export const plain: CellType = ({ value }) => asTyped(value);

export const text: CellType = (cell) => words(cell, (typed) => escapeHtml(cut(typed, cell)));

export const textarea: CellType = (cell) =>
  words(cell, (typed) => withBreakTags(escapeHtml(cut(withLineBreaks(typed), cell))));

export const link: CellType = ({ value }) => {
  const globe = (colour: string): string => icon(`ion-ios-world-outline ${colour}`);
  if (isUnset(value)) return `${globe('error-grey')} No Website`;
  const address = escapeHtml(/^https?:\/\//i.test(value) ? value : `http://${value}`);
  const anchor = `<a href="${address}" target="_blank" rel="noopener">${address}</a>`;
  return `<div class="kesto-block fellipsis">${globe('error-new-blue')} ${anchor}</div>`;
};

/** The mask tells nothing, not even the length. */
export const password: CellType = ({ value, column }) => {
  if (isOn(column.encrypt)) return `<span class="badge button-dark fw-600 quicksand">${label('secured')}</span>`;
  return isUnset(value) ? '' : '••••••••';
};

function words(cell: Cell, asMarkup: (typed: string) => string): ReturnType<CellType> {
  const { value, column, table } = cell;
  const replacement = !table.disableOnValue && own<string>(column.qable_onValue, value ?? '');
  if (replacement) return replacement;

  const found = wordsOf(cell);
  if (typeof found !== 'string') return asTyped(found);
  // An id names a text of the business. All else stands in the row itself.
  const isOfBusiness = isOn(column.localize) && !isOn(column.getText);
  const asRich = isOfBusiness ? asRichText : asWritten;
  const isRich = isOn(column.tiny) || isOn(column.localize);
  const markup = isRich ? asRich(cut(found, cell)) : asMarkup(found);
  // Only the look: the cell around it is what people press.
  return isOn(column.qable_to_button) ? `<span class="kesto-btn button-red">${markup}</span>` : markup;
}

function wordsOf({ key, value, column }: Cell): unknown {
  const stored = typeof value === 'number' ? String(value) : value;
  if (isOn(column.getText)) return getText(stored, true);
  if (isOn(column.localize)) return locale(stored);
  if (isOn(column.multilanguage)) return getText(stored);
  return key === 'crm_app_users_guest_email' ? fixEmailDomain(stored) : stored;
}

function cut(typed: string, { column }: Cell): string {
  const most = Number.parseInt(column.qable_cut_after, 10);
  if (!(typed.length > most)) return typed;
  // An emoji is two units long, and half of one is no character.
  const characters = [...typed];
  return characters.length > most ? `${characters.slice(0, most).join('')}...` : typed;
}
