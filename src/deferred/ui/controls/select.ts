import { values } from '../../../library/core/values';
import { formBlock } from '../../../library/ui/elements/blocks';
import { type Attributes, newElement } from '../../../library/ui/elements/element';
import { isRecord } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { plainText } from '../../../pure/plain-text';
import { sameId } from '../../../pure/same-id';

type Title = string | number;
type Source = Record<string, Title | { value?: string | number; title?: Title | null }>;
type Choice = [value: string, title: Title];

export interface SelectOptions {
  selected?: unknown;
  /** Puts an empty choice first. */
  select_empty?: boolean;
  /** Titles of a given source are text keys. */
  localize?: boolean;
  /** The app's languages stand before all others. */
  show_my_langs_first?: boolean;
  /** Puts "Please choose" before the countries. */
  empty?: boolean;
}

export interface Select extends SelectOptions {
  name: string;
  source: Source | 'languages' | 'countries' | 'currencies';
  /** Stands before the field, in a block with it. */
  title?: string | Unset;
  labelWidth?: string;
  onChange?: ((event: JQuery.TriggeredEvent) => void) | Unset;
  attributes?: Attributes;
  style?: string | Unset;
}

/** One choice out of many: of the caller's own map, or of "languages", "countries" or "currencies". */
export function selectField(given: Select): JQuery {
  const { name, title, onChange, style } = given;
  const field = newElement('select').attr({ name, ...(given.attributes || {}) });
  if (style) field.attr('style', style);
  const choices: Choice[] = isOn(given.select_empty) ? [['', '']] : [];
  for (const [value, text] of choices.concat(choicesOf(given.source, given))) {
    const isSelected = sameId(value, given.selected);
    field.append(new Option(String(text), value, isSelected, isSelected)); // shows foreign titles as they were written
  }
  if (onChange) field.on('change', onChange);
  if (!title) return field;
  field.attr('aria-label', plainText(title));
  return formBlock(given.labelWidth).append(newElement('span', title, 'text-left'), field);
}

function choicesOf(source: Source | string, options: SelectOptions): Choice[] {
  if (source === 'languages') return languageChoices(isOn(options.show_my_langs_first));
  if (source === 'countries') {
    const empty: Choice[] = isOn(options.empty) ? [['', label('please_choose')]] : [];
    return empty.concat(Object.entries(getCountryName()));
  }
  if (source === 'currencies') return Object.entries(getCurrencyName('', true));
  return Object.entries(source as Source).map(([key, choice]) => {
    const { value = key, title } = isRecord(choice) ? choice : { title: choice };
    const text = title ?? '';
    return [String(value), isOn(options.localize) ? label(text) : text];
  });
}

/** A language of the app keeps its place at the top and isn't repeated. */
function languageChoices(ownFirst: boolean): Choice[] {
  const own = ownFirst ? (globalThis.langs ?? values.language.getMyLanguages()) : [];
  const others = Object.entries(getLanguage()).filter(([code]) => !own.includes(code));
  return [...own.map((code: string): Choice => [code, getLanguage(code)[0] ?? code]), ['', '-'], ...others];
}
