import type { Flag } from '../../../pure/flag';
import type { Columns, Group, Values, Words } from '../../forms/definition';
import type { Form } from '../../forms/form';

type Caption = Words | (() => Words);

/** One entry of `forms[module]`, as a plug-in writes it. */
export interface StationForm {
  title?: Words;
  /** Stands beside the plus of a module that has nothing but forms. */
  create_title?: Words;
  cols?: Columns;
  groups?: Record<string, Group>;
  /** A variant that adds to the default form, in place of standing alone. */
  inherit?: Flag;
  btn_title?: Words;
  btn_class?: string;
  btn_icon?: string;
  system_module_onCreate?: (values: Values) => void;

  /** "table" draws the entries as rows, anything else as cards. */
  view?: string;
  /** Buttons at the end of a row. `click` names a trigger. */
  btns?: { button_class?: string; label?: Words; icon?: string; click?: string }[];
  /** An entry is shown while its record meets one of these. */
  query?: Values[];
  /** By trigger. */
  workflows?: Record<string, StationWorkflow[]>;
}

/** One step of a trigger. Beside these it has the fields of its type. */
export interface StationWorkflow {
  type?: string;
  /** Triggers that run first, and must all have acted. */
  dependencies?: string[];
  condition?: () => unknown;

  button_label?: Caption;
  /** Shown large in place of the icon. */
  button_text?: Caption;
  button_subtext?: Caption;
  button_icon?: string;
  button_type?: string;
  button_size?: number | string;
  button_class?: string;
  button_bg_color?: string;

  [field: string]: any;
}

/** What a run works on. All runs that it starts share this one object, and so do its buttons, minutes later. */
export interface Context {
  container?: JQuery;
  popup?: Form;
  /** What the form of a stored record makes of its values before they are kept. */
  withStored?: (values: Values) => Values;
  clicked_ele?: JQuery;
  edit_id?: string | number;
  data?: Values;
  additional_args?: unknown;
  onCancel?: () => void;
}
