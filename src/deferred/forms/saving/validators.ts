import { getText } from '../../../library/core/get-text';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { hasOwn, own } from '../../../pure/own';
import { isSeconds } from '../../pickers/dates/values';
import { blockOf, childOf, findBlock, findBlockNear, HIDDEN_BY_DEPENDENCY } from '../blocks';
import type { Column, Values, Words } from '../definition';
import { OUTPUT_TYPES } from '../fields/output';
import type { Form } from '../form';
import { hasAnyText, recordOf } from '../values';

export interface Validator {
  /** Only true lets a value pass. */
  validate(column: Column, value: any): unknown;
  text: Words;
}

/** What is wrong with a value, as the texts of an error entry. */
export function validate(form: Form, column: Column, value: unknown): string[] {
  if (isOn(form.args.disable_validations)) return [];
  const faults: Words[] = [];
  const apply = (validator: Validator): void => {
    if (validator.validate(column, value) !== true) faults.push(validator.text);
  };

  const isRequired = isOn(column.required) && !isOn(form.args.disable_required);
  if (isRequired) apply(form.form_validate.required);
  if (asText(value).length > Number.parseInt(String(column.maxlength), 10)) faults.push(label('validate_maxlength'));
  if (column.validate && (isRequired || !isUnset(value))) {
    Object.assign(form.form_validate, window.$KESTO_REGISTER_FORM_VALIDATION);
    const named = own(form.form_validate, column.validate);
    if (named) apply(named);
    else console.warn(`missing validation type <${column.validate}>`);
  }
  return faults.map((words) => `text:${getText(words)}`);
}

const asText = (value: unknown): string => String(value ?? '');

/** The validators that need nothing but the value. */
const OF_TEXT: Record<string, (text: string) => boolean> = {
  email: (text) => text.includes('@'),
  ip_address: (text) => /^\d+(\.\d+){3}$/.test(text) && text.split('.').every((group) => Number(group) <= 255),
  port: (text) => Number.parseInt(text, 10) >= 1 && Number.parseInt(text, 10) <= 65535,
  oto_id: (text) => /^(A|B|O|WP)(\.[^.]*){4}$/.test(text) && !text.split('.', 4).includes('xxx'),
  one_char: (text) => text.trim().length >= 1,
  three_chars: (text) => text.trim().length >= 3,
  phone_number: (text) => /^\+[\d-]{6,20}$/.test(text.trim()),
  quarter_hours: (text) => /(NaN|\.(00|25|50|75))$/.test(Number(text).toFixed(2)),
  min_1: (text) => !(Number(text) < 1),
};

/** Reads the field of a block, and leaves no trace. */
type Peek = (form: Form, block: HTMLElement) => unknown;

/** The validators of a form, by the names that columns use. Those of plug-ins join them, and may replace them. */
export function validatorsOf(form: Form, peek: Peek): Record<string, Validator> {
  const tests: Record<string, Validator['validate']> = {
    required: (column, value) => isGiven(form, column, value),
    bigger_then: (column, value) => isBigger(form, column, asText(value), peek),
    google_maps: (_column, value) => isPickedPlace(form.form_collect.current, value),
  };
  for (const [name, test] of Object.entries(OF_TEXT)) tests[name] = (_column, value) => test(asText(value));

  const validator = (name: string): Validator => ({
    validate: tests[name],
    text: label(name === 'min_1' ? 'minimum_1' : `validate_${name}`),
  });
  return Object.fromEntries(Object.keys(tests).map((name) => [name, validator(name)]));
}

function isGiven(form: Form, { type = '', multilanguage, multiple }: Column, value: any): boolean {
  const isHidden = blockOf(form.form_collect.current)?.classList.contains(HIDDEN_BY_DEPENDENCY);
  if (isHidden || isOn(form.args.disable_required)) return true;
  if (hasOwn(OUTPUT_TYPES, type)) return true;
  if (isOn(multilanguage)) return hasAnyText(value);
  if (type === 'signature') return true; // its collector knows whether there is a drawing
  if (form.form_collect.current.data('holdsUnsent')) return true;
  if (type === 'boolean') return isOn(value);
  if (type.endsWith('upload') && isOn(multiple)) return parseJson(value, false, true).length > 0;
  return !isUnset(value) || value === false;
}

function isBigger(form: Form, column: Column, text: string, peek: Peek): boolean {
  const [key, here] = [column.validate_bigger_then ?? '', blockOf(form.form_collect.current)];
  const block = (here && findBlockNear(form, here, key)) ?? findBlock(form, key);
  const record = block ? undefined : recordWith(form, here, key);
  if (!block && !record) return false;
  const other = block ? !childOf(block, '.prevent.onNull') && peek(form, block) : own(record, key);
  if (isUnset(other)) return true;
  // Some columns store seconds in place of the date or the time that their field shows.
  const read = (written: string): unknown => {
    if (isOn(column.validate_bigger_then_is_hours))
      return isSeconds(written) ? Number(written) / 3600 : time.clock.convert.toDecimal(written);
    if (!isOn(column.validate_bigger_then_is_date) || isSeconds(written)) return written;
    return time.date.convert.fromDate.toTimestamp(written);
  };
  return Number.parseFloat(String(read(asText(other)))) < Number.parseFloat(String(read(text)));
}

/** A column that isn't drawn, as in the form of a single cell, keeps what is stored. */
function recordWith({ data, helpers }: Form, here: HTMLElement | undefined, key: string): Values | undefined {
  const json_deepness = helpers.getJsonDeepness(here && $(here));
  const around = recordOf({ data, json_deepness, override_current_values: null });
  return [around, data].find((record) => hasOwn(record, key));
}

function isPickedPlace(root: JQuery, value: unknown): boolean {
  const place = root.find('input#location.kesto-click-fixer');
  if (isUnset(value)) place.removeAttr('data-autocomplete-selected');
  return isOn(place.attr('data-autocomplete-selected'));
}
