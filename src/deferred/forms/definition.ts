import type { Content } from '../../library/ui/elements/element';
import type { ModalOptions } from '../../library/ui/modal/options';
import type { Flag } from '../../pure/flag';

/** The records that describe a form. Servers store them as JSON: a flag is true, 1 or "1", and code comes as text. */

/** A plain text, a key of the app's texts, or texts by language as a record or as its JSON. */
export type Words = string | Record<string, any>;

/** One field. Whatever only its type reads stands beside these keys. */
export interface Column {
  type?: string;
  /** Normally the same as the column's key. */
  name?: Words;
  label?: Words;
  noLabel?: Flag;
  helper?: Words;
  /** The help stands below the label, in place of a tooltip. */
  show_helper?: Flag;
  icon?: string;
  img?: string;

  /** Whether it is drawn for a new record, and for a stored one. */
  new?: Flag;
  edit?: Flag;
  edit_if_empty?: Flag;
  /** What the cached record must hold, by column. */
  editDepends?: Record<string, [operator: string, expected: unknown]>;
  /** Sets of conditions on other columns, or their JSON: it shows while one of them holds. */
  dependency?: string | Record<string, any>[];
  /** Never shows, and is collected all the same. */
  hide?: Flag;

  defaultValue?: unknown;
  required?: Flag;
  /** The name of a validator. */
  validate?: string;
  maxlength?: number | string;
  onNull?: Lock;

  formWidth?: string;
  mobileWidth?: string;
  classes?: string;
  style?: ((root: JQuery) => void) | string;

  [option: string]: any;
}

/** Columns by their keys, in the order in which they are drawn. */
export type Columns = Record<string, Column>;

/** A tab, or a step. */
export interface Group {
  label?: Words;
  icon?: string;
  tip?: Words;
  sort?: number | string;
  onClick?: () => void;
  /** Keys of its columns; "a:b" names the column b inside a, and "a:*" all inside it. */
  collection?: string[];
}

/** Sets a field to null: this record has no value of its own there. */
export interface Lock {
  /** What null means. */
  label?: Words;
  hover?: string | (() => string);
  icon_null?: string;
  icon_not_null?: string;
  '0_is_null'?: Flag;
}

/** The form's dialog gets the whole record too. */
export interface FormOptions extends ModalOptions {
  groups?: Record<string, Group>;
  specific_cols?: string[] | false;
  groups_left?: Flag;
  collapsible?: Flag;
  /** The blocks of closed tabs wait outside the page, as those of steps always do. */
  speed_up?: Flag;

  formWidth?: string;
  html_before?: Content;
  html_after?: Content;
  onNull?: Lock;

  withReset?: Flag;
  allow_save?: Flag;
  btnClass?: string;
  cancel?: Flag;

  disable_required?: Flag;
  disable_validations?: Flag;
  /** Errors are neither shown nor hold the values back. */
  no_errors?: Flag;

  /** The server's name of the form, and the id of the record. */
  orm_name?: string;
  edit_id?: string | number;
}

export type Values = Record<string, any>;

/** Gets the values of a save, and "save" when it came from the button "Save only". */
export type Saved = (values: Values, actionType: string | null) => void;

/** What is wrong with a field: each as "text:<words>", as "label:<key> <word>", or as the name of a validator. */
export interface ErrorEntry {
  ele: JQuery;
  errors: string[];
}
