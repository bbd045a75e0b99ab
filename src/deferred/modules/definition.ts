import type { Unset } from '../../pure/nothing';
import type { Place } from '../expressions/kinds';

export type Id = string | number;

/** A custom module as the servers deliver it. Nobody writes to it: it is also the stored copy. */
export interface ModuleRecord {
  cols: Record<string, any>;
  views: Record<string, View>;
  workflows?: Record<string, Workflow>;
  classes?: Record<string, { css?: Record<string, string> }>;
  variables?: Record<string, { variable_value?: unknown }>;
}

/** A screen of a module: a table, or one made in the designer. Each kind reads settings of its own. */
export interface View {
  view_type?: string;
  view_name?: unknown;
  required_url_parameters?: string[];
  onLoad?: { workflowId?: Id };
  /** Another view of the module, which this one builds on. */
  template?: Id;
  [setting: string]: any;
}

export interface Workflow {
  /** Without one it plays before every other workflow of its module. */
  workflow_type?: string | Unset;
  flows?: Record<string, Flow>;
}

/** One step of a workflow. Each type reads fields of its own. */
export interface Flow {
  flow_type: string;
  /** The flow after which it plays; without one it plays at the start. */
  flow_chain?: Id | Unset;
  /** The outcome that it waits for; without one any will do. */
  flow_condition?: string | Unset;
  flow_condition_filter?: Groups;
  disabled?: unknown;
  [field: string]: any;
}

/** As conditions, all entries of one group must hold. Mappings use the same form for their values. */
export type Groups = Record<string, Condition>[] | Record<string, Record<string, Condition>> | Unset;

export interface Condition {
  operator: string;
  comparison?: any;
  [more: string]: unknown;
}

/** Where a flow stands. */
export interface FlowLink {
  moduleId: Id;
  workflowId: Id;
  flowId: Id;
}

/** A view that was opened. */
export interface Instance {
  moduleId: Id;
  viewId: Id;
  /** The flow that opened it. */
  sourceData?: FlowLink | null;
  container?: JQuery | null;
  isKestovaContentManager?: boolean;
  /** Hears of the first drawing. */
  callback?: ((instanceId: string) => void) | Unset;
}

export interface ViewOptions {
  reset_parameters?: unknown;
  parameters?: Record<string, unknown> | Unset;
  hideTitle?: unknown;
  primaryDevice?: string | number | Unset;
  simulation?: unknown;
}

/** What whoever starts a workflow knows of the click. Every flow gets it. */
export interface ClickArgs extends Place {
  el?: any;
  event?: any;
  editId?: Id | Unset;
  /** The table that holds the clicked row. */
  updateLocalCache?: string | Unset;
  /** Called by flows that may have changed the row. */
  callback?: (() => void) | Unset;
  dataSourceId?: string | Unset;
  onWorkflowCompleted?: (() => void) | Unset;
  [more: string]: any;
}

/** Goes on with the flows that follow `source` on this outcome; with `gotoFlowId` with that very flow. */
export type Next = (
  source: Id | Unset,
  trigger?: Id | Unset,
  workflowId?: Id | Unset,
  gotoFlowId?: Id | Unset,
  moduleId?: Id | Unset,
) => void;

export interface FlowType {
  /** Calls `next` when it is done: once, later, again and again, or never. */
  play?(
    instanceId: string,
    moduleId: Id,
    workflowId: Id,
    flowId: Id,
    flow: Flow,
    clickArgs: ClickArgs,
    next: Next,
  ): void;
}
