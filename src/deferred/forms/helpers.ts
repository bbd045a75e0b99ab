import { holdSheet } from '../../library/ui/modal/drag-to-close';
import { parseJson } from '../../pure/json';
import { blockOf, childOf, findBlock, keyOf, type Place, typeOf } from './blocks';
import { enableReset } from './buttons';
import type { Columns } from './definition';
import { checkDependencies } from './dependencies';
import type { Form } from './form';
import { getCols, getOption } from './options';
import { easyCollect } from './saving/collect';
import { clearErrorsAround } from './saving/errors';
import { touch } from './touched';
import { getDefaultValue, getVal } from './values';

/** What field types, built in or of a plug-in, ask their form. */
export interface Helpers {
  getVal(): any;
  getDefaultValue(text: unknown): any;
  getOption(element?: Place, key?: string): any;
  getCols(element?: Place): Columns;
  /** A key of the column that is being drawn, or the empty text. */
  valOrEmpty(key: string): any;

  getBlock(element: Place): JQuery;
  getLabel(root?: JQuery): string;
  getType(key: string): string | false;
  /** The names of the json columns around an element, the outermost first. */
  getJsonDeepness(element?: JQuery | null): string[];

  /** To be called after each change that somebody makes, with any element of the field. */
  changed(element: Place): void;
  checkDependencies(key: string): void;
  easyCollect(key: string): any;
}

export const helpersOf = (form: Form): Helpers => ({
  getVal: () => getVal(form),
  getDefaultValue: (text) => getDefaultValue(form, text),
  getOption: (element, key) => getOption(form, element, key),
  getCols: (element) => getCols(form, element),
  valOrEmpty: (key) => form.current[key] || '',

  getBlock: (element) => $(blockOf(element) ?? []) as JQuery,
  getLabel(root) {
    const element = (root || form.current.block)?.[0];
    return (element && childOf(element, '.vrel-form-label')?.textContent) || '';
  },
  getType(key) {
    const block = findBlock(form, key);
    return block ? typeOf(block) : false;
  },
  getJsonDeepness: (element) =>
    parseJson(element?.closest('[data-json-deepness]').attr('data-json-deepness'), false, true),

  changed: (element) => changed(form, element),
  checkDependencies: (key) => checkDependencies(form, key),
  easyCollect: (key) => easyCollect(form, key),
});

function changed(form: Form, element: Place): void {
  if (form.disableChangedTrigger) return;
  touch(element);
  try {
    const block = blockOf(element);
    if (block) {
      clearErrorsAround(form, element);
      form.helpers.checkDependencies(keyOf(block));
    }
    // While its own dialog opens, fields may still change by themselves.
    if (form.triggerOnChange || !form.popup) holdSheet(element);
    if (!form.onCreateTriggerKeyUp || !form.triggerOnChange) return;
    enableReset(form);
    form.onChange(element);
  } catch (error) {
    console.error('Error in .changed ->', error);
  }
}
