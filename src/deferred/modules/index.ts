import { condition_operators, conditionHolds } from '../expressions/conditions';
import { context, type SystemVariable } from '../expressions/context';
import { createWorkflowExpression } from '../expressions/expression-text';
import { workflowExpressionList } from '../expressions/kinds';
import { WorkflowExpressionResolver } from '../expressions/resolve';

/** A custom module as the servers deliver it. */
export interface ModuleRecord {
  variables?: Record<string, { variable_value?: unknown }>;
}

/** Runs the tools that businesses build for themselves. */
export const custom_modules = {
  /** By module id. */
  loaded_modules: {} as Record<string, ModuleRecord>,
  /** By name. They come with the modules. */
  system_variables: {} as Record<string, SystemVariable>,
  /** What each opened view shows, by the `data-gc-instance` of its container. */
  instanceOptions: {} as Record<string, { moduleId: string | number; viewId: string | number }>,

  condition_operators,
  workflowExpressionList,

  helpers: {
    ...context,
    condition_operators: conditionHolds,
    createWorkflowExpression,
    WorkflowExpressionResolver,
  },
};
