import type { Unset } from '../../../../pure/nothing';
import type { OrderRow } from '../../../../types/orders';
import type { Fields } from '../../../../types/request';
import type { CancelStep } from '../answers/tools';

/** The rows of one order. The first one stands for all. */
export type Rows = Record<string, OrderRow>;

/** A caller's button in each line. */
export interface LineButton {
  title: unknown;
  class?: string;
  condition?: (order: OrderRow) => unknown;
  click: (order: OrderRow, redraw: () => void) => void;
}

export interface ViewOptions {
  /** Key of the word before the order number. */
  title?: string;
  /** Twelfths of a wide screen for the customer's data, and for the lines. */
  ruleSize?: number | string;
  articleSize?: number | string;
  no_rules?: unknown;
  no_buttons?: unknown;
  no_prices?: unknown;
  /** Where the rows come from, and what else is sent there. */
  endpoint?: string;
  endpointData?: Fields;
  onEmptyArticleName?: string;
}

/** What the parts of one drawing share. The next drawing keeps nothing of it. */
export interface Drawing {
  orders: Rows;
  firstOrder: OrderRow;
  options: ViewOptions;
  hasPrices: boolean;
  hasStatusControls: boolean;
  lineButtons: LineButton[] | Unset;
  /** Outside a station no row belongs to another one. */
  isStation: boolean;
  /** The rows that this station may act on. */
  assigned: Rows;
  cancelSteps: CancelStep[];
  rerender: () => void;
}
