import type { Content } from '../../library/ui/elements/element';
import type { Columns, FormOptions, Saved, Values } from './definition';
import { Form } from './form';

interface NewForm extends FormOptions {
  title?: Content;
  columns: Columns;
  values?: Values;
  onSaved?: Saved;
  isEdit?: boolean;
}

/** A form out of a record. Plug-ins hand its constructor the same by position. */
export function newForm({ title = '', columns, values, onSaved, isEdit, ...options }: NewForm): Form {
  return new Form(title, columns, values, '', onSaved, isEdit, options);
}
