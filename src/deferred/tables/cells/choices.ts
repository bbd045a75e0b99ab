import { getText } from '../../../library/core/get-text';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { registered } from '../../../pure/registry';
import type { Words } from '../../forms/definition';
import { getCountryName } from '../../texts/tables';
import type { CellType } from './cell';
import { asTyped, partsOf } from './markup';

export const boolean: CellType = ({ value, column }) =>
  isOn(value)
    ? `${icon(column.qable_boolean_on_icon || 'ion-checkmark-circled error-green')} ${label('yes')}`
    : `${icon(column.qable_boolean_off_icon || 'ion-close-circled error-red')} ${label('no')}`;

export const select: CellType = ({ value, column, table }) => {
  const { qable_onValue, qable_colors, values } = column;
  const code = String(value ?? '');
  const replacement = own<string>(qable_onValue, code);
  if (replacement) return replacement;
  if (values === 'countries') return (code && getCountryName(code)) || '';
  if (values === 'languages') return (code && getLanguage(code)[0]) || '';
  const words = typeof values === 'object' ? own<Words>(values, code) : '';
  // The row makes a badge of it, and looks the text up itself. A file has no badges.
  const isBadge = !!own(qable_colors, code) && !table.disableOnValue;
  return isBadge && typeof words === 'string' ? words : choiceText(words);
};

export const list: CellType = ({ value, column }) =>
  partsOf(value)
    .filter(Boolean)
    .map((part) => choiceText(own(column.values, part)))
    .join('<br>');

export const articleType: CellType = ({ value }) => {
  if (isUnset(value)) return '';
  const type = registered('$KESTO_ELEMENT_TYPES', 'articles', value === 'default' ? 'articles' : value);
  return type ? getText(type.label, true) : asTyped(getText(value, true));
};

const choiceText = (words?: Words): string =>
  typeof words === 'string' && words.includes('label:') ? label(words.replace('label:', '')) : getText(words, true);
