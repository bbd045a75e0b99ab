import { getText } from '../../../library/core/get-text';
import { optionsIn } from '../../forms/column-options';
import { type RowText, rowFinder, rowReader, titleBefore } from '../../forms/fields/local-cache/rows';
import type { Cell } from './cell';
import { forColumn } from './for-column';
import { asRichText, asTyped } from './markup';

const readersOf = forColumn((column) => {
  const option = optionsIn(column, 'localCache');
  return { find: rowFinder(option), textsOf: rowReader(option) };
});

/** What a column shows of the cached row that a value stands for, as markup. Nothing when there is no such row. */
export function rowTexts(cell: Cell, value: unknown): { markup: string; style?: string }[] | undefined {
  const { find, textsOf } = readersOf(cell);
  const row = find(value);
  return row && textsOf(row, String(value)).map((text) => ({ markup: asMarkup(text), style: text.style }));
}

function asMarkup({ text, isRich, title }: RowText): string {
  const words = getText(text);
  // Content holds its signs encoded, and guests have typed theirs.
  const shown = isRich ? asRichText(words) : String(asTyped(words)).replace(/&amp;(#?\w+;)/g, '&$1');
  return titleBefore(title) + shown;
}
