import { isOn } from '../../../../pure/flag';
import type { Form } from '../../form';
import * as date from '../date';
import * as datetime from '../datetime';

/** A day, with a time where the column asks for one. */
export const render = (form: Form): JQuery => date.render(form, form.helpers.getOption('', 'with_time'));

export function collect(form: Form): unknown {
  const withTime = isOn(form.helpers.getOption(form.form_collect.current, 'with_time'));
  return withTime ? datetime.collect(form) : date.collect(form);
}

export { defaults } from '../datetime';

export const example = 1768649400;
