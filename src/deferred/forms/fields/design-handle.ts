import type { Form } from '../form';

/** The attributes by which stored designs know a part of the field that is being drawn, and designers read its name. */
export function designHandle(form: Form, name: string, ...captionKeys: string[]): Record<string, string> {
  return {
    'data-designer': `${form.current.col}-${name}`,
    'data-designer-label': [form.helpers.getLabel(), ...captionKeys.map((key) => label(key))].join(' '),
  };
}

/** The same for what people fill in. */
export function controlHandle(form: Form, name: string, ...captionKeys: string[]): Record<string, string> {
  return { ...designHandle(form, name, ...captionKeys, 'field'), 'data-designer-disabled-styles': '["ui"]' };
}
