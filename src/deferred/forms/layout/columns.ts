import { active } from '../../../library/core/active';
import { deepMerge } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { findRow } from '../../rows/cached-rows';
import { blockOf } from '../blocks';
import type { Column, Columns } from '../definition';
import type { Form } from '../form';
import { rendererOf } from '../type-lookup';
import { noteLevelOfRow, recordOf } from '../values';
import { addFieldBlock } from './block';

/** Draws the columns of a definition into a container. Fields with columns inside call it again, one level deeper. */
export function drawColumns(form: Form, columns: Columns, depth: number, container: JQuery): JQuery {
  const keys = Object.keys(columns || {});
  const wideKey = keys.includes('disabled') ? undefined : keys.filter((key) => columns[key]?.type === 'delete').pop();
  const goBack = keepNesting(form);
  noteLevelOfRow(form);

  for (const key of keys) {
    const column = columns[key];
    if (!rendererOf(form, column?.type)) {
      console.warn(`error found for column ${key} -> type doesn't exist:${column?.type}`);
      continue;
    }
    if (!isDrawn(form, key, column)) continue;
    // Renderers write into their copy.
    form.current = deepMerge({}, column, { col: key }, key === wideKey && { formWidth: '100%' });
    addFieldBlock(form, depth, container, columns);
    goBack();
  }

  moveToEnd(container[0], '.append-to-bottom');
  moveToEnd(container[0], '.vrel-form-block[data-type="delete"]');
  focusOnClick(container);
  return container;
}

/** A field with columns inside clears the form's nesting when it is done, or fails halfway: its neighbours need theirs. */
function keepNesting(form: Form): () => void {
  const { current, override_current_cols, override_current_values, isNew } = form;
  const { onCreateTriggerKeyUp, disableChangedTrigger } = form;
  const path = form.json_deepness && [...form.json_deepness];
  return () => {
    Object.assign(form, { current, override_current_cols, override_current_values, isNew });
    Object.assign(form, { onCreateTriggerKeyUp, disableChangedTrigger, json_deepness: path && [...path] });
  };
}

function isDrawn(form: Form, key: string, column: Column): boolean {
  if (isOn(column.not_store_1) && isOn(globalThis.$active_cms_store)) return false;
  if (!form.isEdit) return isOn(column.new) && !isOn(column.new_hide);
  const isEditable = isOn(column.edit) || (isOn(column.edit_if_empty) && isUnset(own(recordOf(form), key)));
  return (
    isEditable &&
    Object.entries<any>(parseJson(column.editDepends)).every(([name, test]) => recordFits(form, name, test))
  );
}

function recordFits({ args }: Form, name: string, [operator, expected]: [string, unknown]): boolean {
  const row = findRow(args.orm_name ?? '', args.edit_id);
  const stored = row ? row[name] : 'N/A';
  // biome-ignore lint/suspicious/noDoubleEquals: numbers come as texts
  const isEqual = stored == (expected === 'activeArticle' ? active.article : expected);
  return operator === '=' ? isEqual : operator !== '!=' || !isEqual;
}

/** What belongs to the columns inside another field stays there, or that field would lose its value. */
function moveToEnd(container: HTMLElement, selector: string): void {
  for (const element of container.querySelectorAll(selector))
    if (blockOf(element)?.parentElement === container) container.append(element);
}

/** Some touch screens don't give the focus to a field below a swiped page by themselves. */
function focusOnClick(container: JQuery): void {
  const fields = container[0].querySelectorAll<HTMLElement>(
    'input:not(.kesto-click-fixer, .datepicker, .timepicker), textarea:not(.kesto-click-fixer)',
  );
  for (const field of fields) {
    field.classList.add('kesto-click-fixer');
    field.addEventListener('click', () => field.focus());
  }
}
