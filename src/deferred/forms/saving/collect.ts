import { isMissing } from '../../../pure/nothing';
import { blockOf, childOf, findBlock, HIDDEN_BY_DEPENDENCY, keyOf, otherForms, rootOf, typeOf } from '../blocks';
import type { Values } from '../definition';
import type { Form } from '../form';
import { columnOf } from '../options';
import { collectorOf } from '../type-lookup';
import { validate } from './validators';

/** Reads and tests blocks. What is wrong is added to the form's `errors`, and the caller decides what comes of it. */
export function readBlocks(form: Form, blocks: HTMLElement[]): Values {
  const values: Values = {};
  for (const block of blocks) {
    if (typeOf(block) === form.saving?.without) continue;
    const value = counts(block) ? readAndTest(form, block) : isLocked(block) ? null : undefined;
    if (!isMissing(value)) values[keyOf(block)] = value;
  }
  return values;
}

/** A covered field shows what is stored, or isn't ready: left out of the values, it stays as it is. */
function counts(block: HTMLElement): boolean {
  const covers = [...block.querySelectorAll('.prevent.main-preventer')];
  const isCovered = childOf(block, '.prevent') || covers.some((cover) => blockOf(cover) === block);
  return !isCovered && !block.classList.contains(HIDDEN_BY_DEPENDENCY) && typeOf(block) !== 'delete';
}

const isLocked = (block: HTMLElement): boolean => !!childOf(block, '.prevent.onNull');

function readAndTest(form: Form, block: HTMLElement): unknown {
  const collector = collectorOf(form, typeOf(block));
  if (!collector) throw new Error(`Missing form collection type <${typeOf(block)}>`);
  const root = $(rootOf(block));
  form.form_collect.current = root;
  const value = collector(form);
  form.form_collect.current = root; // blocks inside have had their turn meanwhile
  const errors = validate(form, columnOf(form, block) ?? {}, value);
  if (errors.length) form.errors.push({ ele: $(block), errors });
  return value;
}

/** The value of one column, untested and without uploads; false when it is hidden, or in no form that is open. */
export function easyCollect(form: Form, key: string): unknown {
  const block = findBlock(form, key);
  if (block) return peek(form, block);
  const other = otherForms(form).find((open) => findBlock(open, key));
  return other ? other.helpers.easyCollect(key) : false;
}

/** Reads a block and leaves no trace: a save may be under way. */
export function peek(form: Form, block: HTMLElement): unknown {
  if (block.classList.contains(HIDDEN_BY_DEPENDENCY)) return false;
  return readQuietly(form, block, { easyCollectActive: true });
}

/** What a save would make of a block that was just drawn, also of one that is covered or hidden for now. */
export function readDrawn(form: Form, block: HTMLElement): unknown {
  if (isLocked(block)) return null;
  const { disable_validations } = form.args;
  form.args.disable_validations = true;
  // With an error in the list no type uploads anything.
  const errors = [{ ele: $(), errors: [] }];
  try {
    return readQuietly(form, block, { errors, onCollectShowErrors: false });
  } finally {
    form.args.disable_validations = disable_validations;
  }
}

function readQuietly(form: Form, block: HTMLElement, settings: Partial<Form>): unknown {
  const { errors, easyCollectActive, onCollectShowErrors } = form;
  const { current } = form.form_collect;
  Object.assign(form, { errors: [], ...settings });
  form.form_collect.current = $(rootOf(block));
  try {
    return collectorOf(form, typeOf(block))?.(form);
  } finally {
    Object.assign(form, { errors, easyCollectActive, onCollectShowErrors });
    form.form_collect.current = current;
  }
}
