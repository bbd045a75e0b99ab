import { div } from '../../../../library/ui/elements/element';
import { own } from '../../../../pure/own';
import { atDepth, blockOf, blocksIn, depthOf, HIDDEN_BY_DEPENDENCY, keyOf } from '../../blocks';
import type { Values } from '../../definition';
import type { Form } from '../../form';
import { recordOf } from '../../values';

/** What the record held for each of these fields. */
const stored = new WeakMap<HTMLElement, Values>();

/** Columns whose values are stored together, as one JSON text. */
export function render(form: Form): undefined {
  const { col, name, jsonData } = form.current;
  const root = form.current.block as JQuery;
  const outer = form.json_deepness;
  form.json_deepness = [...(outer ?? form.helpers.getJsonDeepness(root)), String(name || col)];
  if (form.isEdit) stored.set(root[0], recordOf(form));
  form.steps.cols(jsonData, depthInside(root), div('vrel-form-columns').appendTo(root));
  form.json_deepness = outer;
}

export function collect(form: Form): string {
  const root = form.form_collect.current;
  const values = form.steps.collect_data(root, depthInside(root));
  return JSON.stringify({ ...untouched(form, root), ...values });
}

export const example = '{}';

const depthInside = (root: JQuery): number => depthOf(blockOf(root) as HTMLElement) + 1;

/**
 * A column that gives no value, being covered or not drawn, keeps its stored one. The text replaces the old one as a
 * whole, so here they must come along; but not into a copy that is meant for others, and leaves some types out.
 */
function untouched(form: Form, root: JQuery): Values {
  if (form.saving?.without) return {};
  const hidden = blocksIn(root, `${atDepth(depthInside(root))}.${HIDDEN_BY_DEPENDENCY}`).map(keyOf);
  const keys = Object.keys(form.helpers.getOption(root, 'jsonData')).filter((key) => !hidden.includes(key));
  return Object.fromEntries(keys.map((key) => [key, own(stored.get(root[0]), key)]));
}
