import type { Content } from '../../library/ui/elements/element';
import { own } from '../../pure/own';
import { registered } from '../../pure/registry';
import type { Form } from './form';

/** A form knows the field types by its own tables, and asks the plug-ins only for names that these lack. */

export function rendererOf(form: Form, type = ''): (() => Content) | undefined {
  const ofPlugin = registered('$KESTO_REGISTER_FORM_TYPES', type)?.form_type;
  return own(form.form_types, type) ?? (ofPlugin && (() => ofPlugin(form)));
}

export function collectorOf(form: Form, type: string): ((form: Form) => unknown) | undefined {
  const ofPlugin = registered('$KESTO_REGISTER_FORM_TYPES', type)?.form_collect;
  if (ofPlugin && !own(form.form_collect, type)) form.form_collect[type] = ofPlugin;
  return own(form.form_collect, type);
}
