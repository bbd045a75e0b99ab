import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { isUnset } from '../../../../pure/nothing';
import { context } from '../../../expressions/context';
import { isHook, runHook } from '../../../expressions/hook-code';
import { WorkflowExpressionResolver } from '../../../expressions/resolve';
import { type CachedTable, storeTable } from '../../../rows/cached-rows';
import { askForRows } from '../../../rows/request';
import type { Column } from '../../definition';
import type { Form } from '../../form';

/** A failure is the field's to tell. The reply may lack the table. */
interface Outcome {
  answered(table: CachedTable | undefined): void;
  failed?(): void;
}

/** Asks for the rows of the joined table that hold a text. */
export function searchRows(form: Form, column: Column, text: string, outcome: Outcome): void {
  let filters: object | undefined;
  try {
    filters = column.join_filters ? filtersOf(form, column, text) : undefined;
  } catch (error) {
    // Without its filter the search would offer rows that must not be chosen.
    console.warn(`A filter of the column ${column.col} fails.`, error);
    outcome.failed?.();
    return;
  }
  ask(form, column, { search: text, filters }, isOn(column.join_use_v4), outcome);
}

/** Asks for the row that has this value in that column. */
export function fetchRow(form: Form, column: Column, key: string, value: unknown, outcome: Outcome): void {
  ask(form, column, { filters: { [key]: value } }, false, outcome);
}

function filtersOf(form: Form, { join_filters, join_to }: Column, text: string): object {
  const entries = Object.entries(parseJson(join_filters)).map(([key, given]) => {
    const value = isHook(given, 'anywhere') ? runHook(given, { form, search: text }) : given;
    return [key, String(join_to).includes('_custom_module') ? WorkflowExpressionResolver(value) : value];
  });
  return Object.fromEntries(entries);
}

function ask({ args }: Form, { join_to }: Column, query: object, toMain: boolean, outcome: Outcome): void {
  const editId = isUnset(args.edit_id) ? undefined : args.edit_id;
  const GC = JSON.stringify({ URI: context.getAllUrlParameters(), playWorkflowResults: { editId } });
  askForRows({
    table: join_to,
    query,
    fields: { SourceORM: args.orm_name ?? '', GC },
    main: toMain && {},
    isQuiet: true,
    failed: outcome.failed,
    answered(table) {
      storeTable(join_to, table);
      outcome.answered(table);
    },
  });
}
