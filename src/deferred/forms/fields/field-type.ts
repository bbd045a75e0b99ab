import type { Content } from '../../../library/ui/elements/element';
import type { Column } from '../definition';
import type { Form } from '../form';

/** What the folder of a field type exports. The types of plug-ins have the first two, and are treated the same. */
export interface FieldType {
  /** Draws the field of `form.current`. Types that build on another one may hand it more. */
  render(form: Form, ...more: any[]): Content;
  /** The value of the field in `form.form_collect.current`. */
  collect?(form: Form): unknown;
  /** Puts a value into a field that is drawn already. */
  set?(form: Form, root: JQuery, value: any): void;
  /** The options of a column that doesn't say otherwise. */
  defaults?: Column;
  /** What a preview of a form shows. */
  example?: unknown;
}
