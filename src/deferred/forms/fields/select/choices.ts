import { getText } from '../../../../library/core/get-text';
import { isRecord } from '../../../../pure/deep-merge';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { plainText } from '../../../../pure/plain-text';
import { isHook, runHook } from '../../../expressions/hook-code';
import type { Column, Words } from '../../definition';
import type { Form } from '../../form';
import type { Options } from '../../options';

/** What is shown, by the value that is stored. An entry with a `value` stores that in place of its key. */
export type Choices = Record<string, Words | number | { value: string | number; title?: Words; disabled?: unknown }>;

/** The choices of a column: its `values` are a record, the name of a source, or code that gives one. */
export function choicesOf(form: Form, column: Column): Choices {
  const { values } = column;
  if (typeof values === 'function' || isHook(values)) return parseJson(runHook(values, { form, column }));
  const source = typeof values === 'string' && own(form.form_data.select, values);
  try {
    return parseJson(source ? source() : values);
  } catch (error) {
    console.warn(`The choices "${values}" fail.`, error);
    return {};
  }
}

/** The entries of a drop-down, in the order that its column asks for. */
export function createOptions(choices: Choices, option: Options): HTMLOptionElement[] {
  // Servers write a list that nobody has filled as "[]".
  const listed = Object.values<string>(parseJson(option('sort')));
  const keys = listed.length ? listed.filter((key) => own(choices, key)) : Object.keys(choices);
  const entries = keys.map((key) => {
    const choice = choices[key];
    if (!isRecord(choice) || isUnset(choice.value)) return createOption(key, wordsOf(choice));
    const entry = createOption(choice.value, wordsOf(choice.title || choice.value));
    entry.disabled = isOn(choice.disabled);
    return entry;
  });
  if (isOn(option('select_sort'))) {
    const { compare } = new Intl.Collator(undefined, { sensitivity: 'accent' });
    entries.sort((a, b) => compare(a.text, b.text));
  }
  // The rows of a table bring their own empty choice.
  const addsEmpty = isOn(option('allowEmpty')) && option('type') !== 'localCache';
  return addsEmpty ? [new Option('', ''), ...entries] : entries;
}

export function createOption(value: string | number, text: string): HTMLOptionElement {
  const entry = new Option(text, String(value));
  entry.setAttribute('data-visible', text);
  return entry;
}

/** A drop-down shows no markup. Most texts have none, and reading it is slow. */
export function wordsOf(text: unknown): string {
  const words = String(getText(text, true));
  return /[<&]/.test(words) ? plainText(words) : words;
}
