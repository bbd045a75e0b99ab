import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { optionsIn } from '../../forms/column-options';
import type { Column } from '../../forms/definition';
import { textsOfRow } from '../../forms/fields/frontend-search';
import { nameOfType } from '../../forms/fields/type-selector';
import { asTyped, partsOf } from './markup';

/** By type of field: the words that it shows for a part of its value. */
const WORDS: Record<string, (column: Column, part: string) => string | undefined> = {
  typeSelector: (column, key) => nameOfType(optionsIn(column), key),
  frontend_search: (column, id) => textsOfRow(optionsIn(column, 'frontend_search'), id)?.join(' '),
};

/** A value whose type has no cells of its own. */
export function untypedCell(value: unknown, type = '', column: Column = {}): string | number {
  const wordsOf = own(WORDS, type);
  if (!wordsOf || isUnset(value)) return asTyped(value);
  const words = partsOf(value).map((part) => wordsOf(column, part) || part);
  return asTyped(words.join(', '));
}
