import { condition_operators, conditionHolds } from '../expressions/conditions';
import { context } from '../expressions/context';
import { createWorkflowExpression } from '../expressions/expression-text';
import { workflowExpressionList } from '../expressions/kinds';
import { WorkflowExpressionResolver } from '../expressions/resolve';
import { pageNotFound } from './error-page';
import { gateway, initView } from './for-plugins';
import { openModuleForm } from './forms';
import { next_flows } from './gateway';
import { getDataFromUniqueFormLink, getDataFromUniqueViewLink, getDataFromUniqueWorkflowLink } from './links';
import { getModuleData, save_loaded_modules } from './loading';
import { enable_realtime } from './realtime';
import { inspect, recordOfTask, replay } from './replay';
import { signatureModal } from './signature';
import { engine, getColumns, getFlow, getView, getViewTitle, getWorkflow, isPreview } from './state';
import { designedView } from './views/designed';
import { clickEvents } from './views/designed/gestures';
import { rerenderView } from './views/open';
import { tableView } from './views/table';
import { getSystemWorkflows, workflows } from './workflows/play';
import { asFlowTypes } from './workflows/step';
import { controlTypes } from './workflows/types/control';
import { dialogTypes, registerOnTriggerSuccess } from './workflows/types/dialogs';
import { documentTypes } from './workflows/types/documents';
import { formTypes } from './workflows/types/forms';
import { recordTypes } from './workflows/types/records';
import { viewTypes } from './workflows/types/views';

workflows.workflows = asFlowTypes({
  ...viewTypes,
  ...dialogTypes,
  ...recordTypes,
  ...formTypes,
  ...documentTypes,
  ...controlTypes,
});

/** Runs the tools that businesses build for themselves. Plug-ins open them with `views.init`. */
export const custom_modules = Object.assign(engine, {
  condition_operators,
  workflowExpressionList,
  clickEvents,
  workflows,
  gateway,
  gateway_$_offline: replay,
  gateway_$_offline_inspect: inspect,
  gateway_$_offline_record: recordOfTask,
  forms: { init: openModuleForm },
  views: { init: initView, table: tableView, custom: designedView },

  helpers: {
    ...context,
    getDataFromUniqueViewLink,
    getDataFromUniqueWorkflowLink,
    getDataFromUniqueFormLink,
    condition_operators: conditionHolds,
    createWorkflowExpression,
    WorkflowExpressionResolver,
    getModuleData,
    save_loaded_modules,
    getColumns,
    getView,
    getViewTitle,
    getWorkflow,
    getFlow,
    getSystemWorkflows,
    rerender: rerenderView,
    pageNotFound,
    isPreview,
    next_flows,
    registerOnTriggerSuccess,
    enable_realtime,
    signatureModal,
    extendWorkflowRequestObject: <Request extends object>(request: Request, results: unknown): Request =>
      Object.assign(request, { do_action: 'PlayWorkflow', playWorkflowResults: results }),
  },
});
