import type { Column, Values } from '../../forms/definition';
import type { Asker } from '../../forms/fields/select/choices';
import { namedSources } from '../../forms/named-sources';
import type { Cell } from './cell';

const SOURCES = namedSources();

/**
 * What all cells of a column share is worked out once for those that are drawn together: later, rows and texts may have
 * changed. Code that looks at the record runs for each row.
 */
export function forColumn<Result>(workOut: (column: Column, form: Asker) => Result): (cell: Cell) => Result {
  const known = new Map<Column, Result>();
  return ({ column, table }) => {
    if (known.has(column)) return known.get(column) as Result;
    let isOfRow = false;
    const result = workOut(column, {
      form_data: SOURCES,
      get data(): Values {
        isOfRow = true;
        return table.current_values ?? {};
      },
    });
    if (isOfRow) return result;
    if (!known.size) queueMicrotask(() => known.clear());
    known.set(column, result);
    return result;
  };
}
