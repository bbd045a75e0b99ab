import { getText } from '../../../library/core/get-text';
import { icon } from '../../../library/ui/elements/icon';
import { asText } from '../../../pure/as-text';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { registered } from '../../../pure/registry';
import { guarded } from '../../../pure/run-all';
import { optionsIn } from '../../forms/column-options';
import { textsOfRow } from '../../forms/fields/frontend-search';
import { choiceMarkup, choicesOf, readChoice } from '../../forms/fields/select/choices';
import { nameOfType } from '../../forms/fields/type-selector';
import type { CellType } from './cell';
import { forColumn } from './for-column';
import { asRichText, asTyped, isNone, partsOf } from './markup';

export const boolean: CellType = ({ value, column }) =>
  isOn(value)
    ? `${icon(column.qable_boolean_on_icon || 'ion-checkmark-circled error-green')} ${label('yes')}`
    : `${icon(column.qable_boolean_off_icon || 'ion-close-circled error-red')} ${label('no')}`;

export const select: CellType = (cell) => {
  const code = asText(cell.value ?? '');
  return own<string>(cell.column.qable_onValue, code) || choiceText(code, selectTexts(cell), cell.value);
};

export const list: CellType = (cell) =>
  partsOf(cell.value, cell.column.delimiter || ',')
    .filter(Boolean)
    .map((part) => choiceText(part, listTexts(cell)))
    .join('<br>');

export const articleType: CellType = ({ value }) => {
  if (isUnset(value)) return '';
  const type = registered('$KESTO_ELEMENT_TYPES', 'articles', value === 'default' ? 'articles' : value);
  return type ? getText(type.label, true) : asTyped(getText(value, true));
};

export const typeName: CellType = ({ value, column }) => asTyped(nameOfType(optionsIn(column), value) || value);

export const foundRows: CellType = ({ value, column }) => {
  const wordsOf = (id: string): string => textsOfRow(optionsIn(column, 'frontend_search'), id)?.join(' ') || id;
  return asTyped(partsOf(value).map(wordsOf).join(', '));
};

const [selectTexts, listTexts] = ['select', 'list'].map((type) =>
  forColumn((column, form) => {
    const choices = Object.entries(guarded(() => choicesOf(form, column)) ?? {});
    const read = choices.map(([key, choice]) => readChoice(key, choice, type));
    // Code may have made the words of what guests have written.
    return new Map(read.map(({ value, words }) => [value, asRichText(choiceMarkup(words))]));
  }),
);

/** People may have added a choice of their own, or taken one off the list. */
const choiceText = (code: string, texts: Map<string, string>, stored: unknown = code): string | number =>
  texts.get(code) ?? (isNone(stored) ? '' : asTyped(code));
