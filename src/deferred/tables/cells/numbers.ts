import { progressMarkup } from '../../../library/ui/elements/display/progress';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { readAmount, readTax } from '../../../pure/read-amount';
import type { Cell, CellType } from './cell';
import { asTyped } from './markup';

export const number: CellType = (cell) => {
  const { value, column } = cell;
  if (column.validate !== 'money')
    return isOn(column.round) && isNumber(value) ? format.round(readAmount(value), 2) : asTyped(value);
  const unit = isOn(column.append_currency) ? appCurrency() : column.append_currency;
  return amount(cell, () => (unit ? `${price(value)} ${unit}` : price(value)));
};

/** A spreadsheet would read the marks between thousands as text. */
export const cash: CellType = (cell) =>
  amount(cell, () => `${price(cell.value, !cell.table.isExporting)} ${currencyOf(cell)}`);

export const tax: CellType = (cell) =>
  amount(cell, () => `${format.financial(readTax(cell.value), 3)} ${currencyOf(cell)}`);

export const progress: CellType = ({ value }) =>
  progressMarkup({ percent: isUnset(value) ? 0 : value, thin: true, coloured: true });

function amount({ value, column }: Cell, write: () => string): string | number {
  if (!isNumber(value)) return asTyped(value);
  if (isOn(column.zero_is_free) && readAmount(value) === 0) return `<span class="text-italic">${label('free')}</span>`;
  return write();
}

const isNumber = (value: unknown): boolean => Number.isFinite(readAmount(value));

const price = (value: unknown, thousands = false): string =>
  format.price(format.round(readAmount(value), 2), thousands);

const currencyOf = ({ column, table }: Cell): string =>
  isOn(column.no_currency) || table.disableCurrency ? '' : appCurrency();

const appCurrency = (): string => globalThis.currency || qk_currency;
