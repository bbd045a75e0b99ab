import { getText } from '../../../../library/core/get-text';
import { isRecord } from '../../../../pure/deep-merge';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { languageTag } from '../../../../pure/language-code';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { plainText } from '../../../../pure/plain-text';
import { isHook, runHook } from '../../../expressions/hook-code';
import type { Column, Words } from '../../definition';
import type { Form } from '../../form';
import type { Options } from '../../options';

type Choice = Words | number | { value: string | number; title?: Words; disabled?: unknown };

/** What is shown, by the value that is stored. An entry with a `value` stores that in place of its key. */
export type Choices = Record<string, Choice>;

/** What the code of a definition may look at. Tables have no form, and give what stands in for one. */
export type Asker = Pick<Form, 'data' | 'form_data'>;

/** The choices of a column: its `values` are a record or its JSON, the name of a source, or code that gives them. */
export function choicesOf(form: Asker, column: Column, sources = form.form_data.select): Choices {
  const { values } = column;
  if (typeof values === 'function' || isHook(values)) return parseJson(runHook(values, { form, column }));
  const source = typeof values === 'string' && own(sources, values);
  try {
    return parseJson(source ? source() : values);
  } catch (error) {
    console.warn(`The choices "${values}" fail.`, error);
    return {};
  }
}

/** What a choice stores, and what it shows. Lists show the value of an entry, and not its title. */
export function readChoice(key: string, choice: Choice, type = 'select') {
  if (!isRecord(choice) || isUnset(choice.value)) return { value: key, words: choice, isDisabled: false };
  const { value, title, disabled } = choice;
  return { value: String(value), words: (type !== 'list' && title) || value, isDisabled: isOn(disabled) };
}

/** The entries of a drop-down, in the order that its column asks for. */
export function createOptions(choices: Choices, option: Options): HTMLOptionElement[] {
  // Servers write a list that nobody has filled as "[]".
  const listed = Object.values<string>(parseJson(option('sort')));
  const keys = listed.length ? listed.filter((key) => own(choices, key)) : Object.keys(choices);
  const entries = keys.map((key) => {
    const { value, words, isDisabled } = readChoice(key, choices[key]);
    const entry = createOption(value, choiceWords(words));
    entry.disabled = isDisabled;
    return entry;
  });
  if (isOn(option('select_sort'))) {
    const { compare } = new Intl.Collator(languageTag(languages.activeLang), { sensitivity: 'accent' });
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

const LABEL = 'label:';

/** The words of a choice, as markup. "label:" in front of a key is the older way to name a text of the app. */
export function choiceMarkup(words: unknown): string {
  const text = String(getText(words, true));
  return text.startsWith(LABEL) ? label(text.slice(LABEL.length)) : text;
}

/** A drop-down shows no markup. Most texts have none, and reading it is slow. */
export function choiceWords(text: unknown): string {
  const words = choiceMarkup(text);
  return /[<&]/.test(words) ? plainText(words) : words;
}
