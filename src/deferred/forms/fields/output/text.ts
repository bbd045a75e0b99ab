import { getText } from '../../../../library/core/get-text';
import { safeMarkup } from '../../../../library/core/safe-markup';
import { type Content, div } from '../../../../library/ui/elements/element';
import { isHook, runHook } from '../../../expressions/hook-code';
import type { Form } from '../../form';

/** Words between the fields, or an element that the form's owner has made: that keeps its handlers. */
export const text = (form: Form): JQuery => div('w-100 vrel-form-output', contentOf(form)).css('padding', 5);

function contentOf(form: Form): Content {
  const column = form.current;
  const isCode = typeof column.value === 'function' || isHook(column.value);
  const value = isCode ? runHook(column.value, { form, column }) : column.value;
  if (value instanceof Element || value instanceof $) return value as Content;
  // The definition's own markup is the business's; what code gives may hold what guests have typed.
  return isCode ? safeMarkup(getText(value)) : getText(value);
}
