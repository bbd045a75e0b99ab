import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { own } from '../../pure/own';
import { blockOf, HIDDEN_BY_DEPENDENCY, keyOf, type Place, typeOf } from './blocks';
import type { Column, Columns } from './definition';
import type { Form } from './form';

/** The attributes of a block tell this too, but as JSON, which loses the functions of a definition. */
const drawnFrom = new WeakMap<HTMLElement, Columns>();

export function rememberColumns(block: HTMLElement, columns: Columns): void {
  drawnFrom.set(block, columns);
}

/** The definitions among which the column of an element stands. */
export function getCols(form: Form, element?: Place): Columns {
  const block = blockOf(element);
  const override = block?.getAttribute('data-override-cols');
  return (block && drawnFrom.get(block)) || form.override_current_cols || (override ? parseJson(override) : form.cols);
}

export const columnOf = (form: Form, block: HTMLElement): Column | undefined => own(getCols(form, block), keyOf(block));

/**
 * An option of an element's column, or of the one that is being drawn: its own value, else the default of its type,
 * else false. Only false switches a default off: 0 and the empty text don't.
 */
export function getOption(form: Form, element?: Place, key?: string): any {
  if (key === 'required' && isOn(form.args.disable_required)) return false;
  if (key === 'inputWidth' && form.isMobile) return '100%';
  const block = blockOf(element) ?? blockOf(form.current.block);
  if (!block || (key === 'required' && block.classList.contains(HIDDEN_BY_DEPENDENCY))) return false;

  const [col, column] = [keyOf(block), columnOf(form, block)];
  if (!column) {
    console.log(`form getOption error for ${key} : ${col ? `couldnt find col [${col}]` : 'col is false'}`);
    return false;
  }
  if (key === 'col') return col;
  return key ? readOption(column, own(form.default_form_opts, typeOf(block)), key) : column;
}

export function readOption(column: Column, defaults: Column | undefined, key: string): any {
  const value = column[key];
  return value || value === false ? value : defaults?.[key] || false;
}

export type Options = (key: string) => any;

/** `getOption` for one column, also after it has been drawn. */
export function optionsOf(form: Form, element?: Place): Options {
  const block = blockOf(element) ?? blockOf(form.current.block);
  return (key) => form.helpers.getOption(block, key);
}
