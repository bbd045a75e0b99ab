import { getText } from '../../library/core/get-text';
import { safeMarkup } from '../../library/core/safe-markup';
import { alert } from '../../library/ui/elements/display/alert';
import { div } from '../../library/ui/elements/element';
import { notice, unknown_error } from '../../library/ui/modal/templates/errors';
import { escapeHtml } from '../../pure/escape-html';
import { findText } from '../../pure/find-text';
import { isOn } from '../../pure/flag';
import { labelHtml } from '../../pure/label-html';
import { own } from '../../pure/own';
import { loadedTable } from '../rows/cached-rows';
import { storedForm } from './stored-forms';
import type { Write } from './write';

const LANGUAGES = 'required_languages:';
const MESSAGE = 'text:';

/** Tells the user why the server has not stored the values, and the caller whether that is so. */
export function showRefusal({ name }: Write, reply: any): boolean {
  const { validation, CHECK } = reply || {};
  const reason = reasonIn(reply);

  if (!isOn(validation)) {
    const lines = faultsIn(name, reply).map((line) => div('', line));
    notice(label('title_validation_failed'), alert('alert-danger', [label('text_validation_failed'), '<br>', lines]));
  } else if (isOn(CHECK) && !isDuplicate(reply)) return false;
  else if (reason) notice(labelHtml(`title_${reason}`), labelHtml(`text_${reason}`));
  else unknown_error();
  return true;
}

/** The same as a text, for a list of refused work. */
export function refusalText(name: string, reply: any): string {
  const reason = reasonIn(reply);
  const markup = isOn(reply?.validation) ? reason && labelHtml(`text_${reason}`) : faultsIn(name, reply).join('. ');
  return div('', markup).text();
}

const isDuplicate = (reply: any): boolean => Array.isArray(reply?.errorMsg) && reply.errorMsg[0] === 'unique_failed';

const reasonIn = (reply: any): string => (isDuplicate(reply) ? reply.errorMsg[0] : reply?.errorMsg);

const faultsIn = (name: string, reply: any): string[] =>
  Object.entries(reply?.validation_details || {}).map(([field, rule]) => fault(name, field, `${rule}`));

function fault(name: string, field: string, rule: string): string {
  if (rule.includes(LANGUAGES)) {
    const codes = rule.replace(LANGUAGES, '').split(',');
    const names = codes.map((code) => getLanguage(code)[0] ?? code).join(' ');
    return `${nameOf(name, field)} <b>${label('required_languages')}: ${escapeHtml(names)}</b>`;
  }
  if (field.includes(MESSAGE)) return safeMarkup(field.replace(MESSAGE, ''));
  return `${nameOf(name, field)} <b>${labelHtml(rule)}</b>`;
}

function nameOf(name: string, field: string): string {
  // A blank one names nothing, such as that of `message`.
  if (findText(`insert_${field}`, languages.activeLang)?.trim()) return label(`insert_${field}`);
  const column = own(storedForm(name)?.struct, field) ?? own(loadedTable(name)?.[1], field);
  return column?.label ? getText(column.label, true) : escapeHtml(field);
}
