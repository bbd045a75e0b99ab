import { div } from '../../../../library/ui/elements/element';
import { hasOwn } from '../../../../pure/own';
import type { Values } from '../../definition';
import type { Form } from '../../form';
import { recordOf } from '../../values';
import { depthInside, readInside } from '../nesting';

/** What the record held for each of these fields. */
const stored = new WeakMap<HTMLElement, Values>();

/** Columns whose values are stored together, as one JSON text. */
export function render(form: Form): undefined {
  const { col = '', name, jsonData } = form.current;
  const root = form.current.block as JQuery;
  const outer = form.json_deepness;
  // Many columns have a caption for a name.
  const field = typeof name === 'string' && hasOwn(recordOf(form), name) ? name : col;
  form.json_deepness = [...(outer ?? form.helpers.getJsonDeepness(root)), field];
  if (form.isEdit) stored.set(root[0], recordOf(form));
  form.steps.cols(jsonData, depthInside(root), div('vrel-form-columns').appendTo(root));
  form.json_deepness = outer;
}

export function collect(form: Form): string {
  const root = form.form_collect.current;
  return JSON.stringify(readInside(form, root, stored.get(root[0])));
}

export const example = '{}';
