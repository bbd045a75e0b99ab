import type { Content } from '../../library/ui/elements/element';
import type { Flag } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import type { Column, Columns, Values, Words } from '../forms/definition';
import type { Form } from '../forms/form';
import type { Rows } from '../rows/cached-rows';

/** The records that describe a table. Plug-ins write them, and servers store them: a flag is true, 1 or "1". */

export type RowId = string | number;

/** Twelfths of the table's width, in half steps with "-" for the point: 2, "2" or "2-5". */
export type Size = string | number;

/** One definition describes a field of a form and a column of a table. These keys only tables read. */
export interface TableColumn extends Column {
  /** Whether tables show it, or offer it in the dialog for layouts. */
  qable?: Flag;
  qable_optional?: Flag;
  qable_order_index?: number | string;
  /** The key of the column in whose cell it stands. */
  qable_put?: string;
  qable_put_title?: Flag;

  qable_label?: Words;
  qable_no_label?: Flag;
  qable_ellipsis?: Flag;
  qable_size?: Size;
  /** Pixels, in a classic table. */
  qable_width?: number | string;

  qable_icon?: string;
  qable_icon_class?: string;
  /** The classes of a badge, by stored value. */
  qable_colors?: Record<string, string>;
  qable_hide_on_null?: Flag;
  style_onValue?: Flag;

  /** Both are on unless switched off. */
  qable_sort?: Flag;
  qable_edit?: Flag;
  /** Its name in the database, if that isn't its key. */
  col?: string;
}

/** Columns by their keys. */
export type Structure = Record<string, TableColumn>;

/** Stands at the end of each row; with the type "title" it is a heading between such buttons. */
export interface RowButton {
  type?: string;
  label?: Words;
  icon?: string;
  /** Icon and words share a line. */
  niceButton?: Flag;
  class?: string;
  id?: string;
  roles?: string[];
  /** False, 0 and the empty text leave the button out. */
  condition?: (id: string, values: Values) => unknown;
  /** What the condition reads. A row is drawn again when one of these changes, also when no cell shows it. */
  condition_columns?: string[];
  click?: (id: string, row: JQuery, button: JQuery, redraw: Redraw, values: Values, event: JQuery.Event) => void;

  html?: (id: string) => Content;
  style?: string;
  css?: string;
  width_auto?: Flag;
  width?: string | number;
  height?: string | number;
}

/** Draws the buttons of the row again, or those of another one. */
type Redraw = (id?: RowId | Unset) => void;

/** Stands above the table. One of `checkable_buttons` gets the ids of the ticked rows, any other itself and the event. */
export interface TopButton {
  title?: Content;
  class?: string;
  mod?: string;
  style?: string;
  id?: string;
  no_tab_button?: Flag;
  roles?: string[];
  condition?: () => unknown;
  click?: (...given: any[]) => void;
}

/** `total` counts the rows of all pages, `count` holds the statistics. */
export type RowsAnswer = (rows: Rows, total?: number, count?: Record<string, any>, order?: RowId[]) => void;

/** What is drawn, and how. */
export interface TableLook {
  id?: string;
  classic?: Flag;
  list?: Flag | 'one-column';
  card?: Flag;
  height?: string | number;
  hide_header?: Flag;
  sticky_header?: Flag;

  /** Any of these three, switched off, leaves the widths to the style sheet. */
  pixeling?: Flag;
  pixels?: Flag;
  pixel?: Flag;
  'overflow-x'?: Flag;
  'overflow-y'?: Flag;
  /** Fits a narrow container, in place of scrolling sideways. */
  shrink?: Flag;
  override_sizes?: Record<string, Size>;
  /** Either lets each user choose, sort and size the columns. */
  customiqable?: Flag;
  customizable?: Flag;

  small?: Flag;
  card_style?: unknown;
  can_exceed?: Flag;
  checkable?: Flag;
  no_statistics?: Flag;
  disable_columns?: string[];
  buttons?: Record<string, RowButton>;
  buttons_size?: Size | 'auto';
  tip?: (id: string) => Content;
  every_row?: (row: JQuery, id: string) => void;

  print?: Flag;
  excel?: Flag;
  export_preselection?: string[];
  exportOptions?: { clone?: string[] };

  no_edit?: Flag;
  onEdit?: (reply: any, values: Values) => void;
  /** Gets the values of an edited cell in place of the server. */
  onEditCustomCallback?: (id: string, values: Values, form: Form) => void;
  offlineCapability?: any;
  use_v4?: Flag;

  filters?: Columns;
  dateFilter?: Flag;
}

/** A paged table: where its rows come from, and the controls above them. */
export interface TableDefinition extends TableLook {
  id: string;
  container: JQuery;

  /** The rows come from the server, else from `getter`, else from the cached table named by `ORM`. */
  RFT?: Flag;
  getter?: (page: number, answer: RowsAnswer, search: string) => void;
  ORM?: string;
  /** Stands in for the structure that comes with the rows. */
  header?: Structure;
  try_local?: Flag;
  getAll?: Flag;
  autoload_localCache?: Flag;
  autoload_filters_localCache?: Flag;
  endpoint?: string;
  endpointData?: Record<string, any>;
  api_v4?: Flag;
  RFT_no_results?: Flag;
  /** Shows nothing: all rows are loaded and exported. */
  export?: Flag;

  forceItemsPerPage?: number | string;
  /** Whether the user may choose the size of a page. */
  itemsPerPage?: Flag;
  sort_by?: string;
  sort_type?: string;
  /** Titles by "<column>.ASC" or "<column>.DESC". */
  sortings?: Record<string, Words>;
  experimental_sort?: Flag;

  search?: Flag;
  search_required?: Flag;
  hideSearch?: Flag;
  hide_search?: Flag;
  timeFilter?: Flag;
  dateFilterLabel?: Words;
  required_filters?: Record<string, any>[];
  store_filter?: string;
  reset_filters?: Flag;
  readOnly?: Flag;

  title?: Words;
  subtitle?: Words;
  top_buttons?: TopButton[];
  checkable_buttons?: TopButton[];

  /** Each runs once, after the first rows are drawn. */
  customCallback?: ((loader: any) => void) | Unset;
  callback?: (() => void) | Unset;
  module?: { callback?: () => void };
}
