import { isRecord } from '../../../../pure/deep-merge';
import { isOn } from '../../../../pure/flag';
import { own } from '../../../../pure/own';
import { EXPRESSION } from '../../../expressions/expression-text';
import { isHook, runHook } from '../../../expressions/hook-code';
import { WorkflowExpressionResolver } from '../../../expressions/resolve';
import type { Values } from '../../definition';
import type { Form } from '../../form';

interface Filter {
  filter_type?: 'AND' | 'OR' | 'CONTAINS';
  /** What to compare with: values, names of sources, "$$key$$" for a value of the form's record, or hooks. */
  filter_data?: unknown[];
  NOT?: unknown;
  not?: unknown;
  /** The row's field is a list with commas. */
  split?: unknown;
  /** A comparison without a value keeps no row out. */
  disable_filter_on_null?: unknown;
}

/** By the field of the row that they ask. A plain value must equal it. */
export type Filters = Record<string, Filter | string | number | boolean | null>;

type RowTest = (row: Values, key: string) => boolean;

// biome-ignore lint/suspicious/noDoubleEquals: numbers come as texts
const equals = (one: unknown, other: unknown): boolean => one == other;

/** Tells the rows that pass all filters. */
export function rowTest(form: Form, filters: Filters, withExpressions: boolean): RowTest {
  const tests = Object.entries(filters).map(([field, filter]): RowTest => {
    if (!isRecord(filter)) return (row) => equals(row[field], filter);
    const entries = Object.values(filter.filter_data || []).map((entry) => comparisonOf(form, entry, withExpressions));
    return (row, key) => {
      const comparisons = entries.map((entry) => entry(key));
      return holds(filter, row[field], comparisons);
    };
  });
  return (row, key) => tests.every((test) => test(row, key));
}

/** Only the definition's own text says what an entry is: no value that it stands for is looked at again. */
function comparisonOf(form: Form, entry: unknown, withExpressions: boolean): (key: string) => unknown {
  if (typeof entry !== 'string') return () => entry;
  if (isHook(entry, 'anywhere')) {
    const fields = { ...form.data };
    const code = withExpressions ? expressionsAsMarks(entry, fields) : entry;
    return (id) => runHook(code, { id }, { fields, id });
  }
  const source = own(form.form_data.hidden, entry);
  let value: unknown = entry;
  if (source) value = source();
  else if (entry.includes('$$')) value = own(form.data, entry.split('$$')[1]);
  else if (withExpressions) value = WorkflowExpressionResolver(entry);
  return () => value;
}

/** The values of expressions reach code as those of the record do: they join `fields`, and are read from there. */
function expressionsAsMarks(code: string, fields: Values): string {
  return code.replace(EXPRESSION, (expression, _inner, place) => {
    const value = WorkflowExpressionResolver(expression);
    if (value === expression) return expression; // braces of the code itself
    fields[`expression.${place}`] = value;
    return `$$expression.${place}$$`;
  });
}

function holds(filter: Filter, value: unknown, all: unknown[]): boolean {
  const comparisons = isOn(filter.disable_filter_on_null) ? all.filter((entry) => (entry ?? '') !== '') : all;
  const isInverted = isOn(filter.NOT) || isOn(filter.not);
  const fits = (comparison: unknown): boolean => equals(value, comparison) !== isInverted;
  if (filter.filter_type === 'AND') return comparisons.every(fits);
  if (filter.filter_type === 'OR') return comparisons.length < all.length || comparisons.some(fits);
  if (filter.filter_type !== 'CONTAINS') return false;

  // Stored forms count on only the last one being asked.
  const text = String(value ?? '');
  return comparisons.slice(-1).every((last) => (isOn(filter.split) ? text.split(',') : text).includes(String(last)));
}
