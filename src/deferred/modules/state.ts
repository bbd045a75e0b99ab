import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { withData } from '../../pure/selectors';
import type { SystemVariable } from '../expressions/context';
import type { Flow, Id, Instance, ModuleRecord, View, Workflow } from './definition';

/** What all parts of the engine share. It is `vrel.custom_modules` itself, so plug-ins read and set the same. */
export const engine = {
  /** Of the view that was opened last, whichever is in front. */
  active_module: '' as Id,
  active_view: '' as Id,
  /** By the `data-gc-instance` that each carries. */
  containers: {} as Record<string, JQuery>,
  instanceOptions: {} as Record<string, Instance>,
  /** Oldest first. */
  instanceHistory: [] as string[],
  loaded_modules: {} as Record<string, ModuleRecord>,
  /** By name. They come with the modules. */
  system_variables: {} as Record<string, SystemVariable>,
  savingForageId: 'qe-projects-v1.0.3',
  /** The stored copy has been asked for, or isn't needed any more. */
  forageInitiated: false,
  joining_form_types: undefined as unknown,
  /** A plug-in sets it to show no error page, and to ask for a login by itself. */
  no_errors: false as unknown,
  /** A plug-in sets it to have the next view begin without parameters. */
  reset_parameters: false as unknown,
  /** Of the side panel of all designed views. */
  sidebar_state: 'closed' as 'closed' | 'open',
  /** By workflow and flow: what dialogs and plug-ins do at the next success. */
  onTriggerSuccess: {} as Record<string, Record<string, () => void>>,
};

type Given = Id | Unset;

// These answer from memory, and with nothing for a module that isn't loaded.

export const moduleRecord = (moduleId?: Given): ModuleRecord | undefined =>
  own(engine.loaded_modules, moduleId || engine.active_module);

export const getColumns = (moduleId?: Given): ModuleRecord['cols'] | undefined => moduleRecord(moduleId)?.cols;

export const getView = (moduleId?: Given, viewId?: Given): View | undefined =>
  own(moduleRecord(moduleId)?.views, viewId || engine.active_view);

export const getViewTitle = (moduleId?: Given, viewId?: Given): string =>
  clean(vrel.helpers.getText(getView(moduleId, viewId)?.view_name));

export const getWorkflow = (moduleId: Given, workflowId: Id): Workflow | undefined =>
  own(moduleRecord(moduleId)?.workflows, workflowId);

export const getFlow = (moduleId: Given, workflowId: Id, flowId: Id): Flow | undefined =>
  own(getWorkflow(moduleId, workflowId)?.flows, flowId);

export const instanceOf = (instanceId: string | Unset): Instance | undefined =>
  own(engine.instanceOptions, instanceId || '');

export const isOnPage = (instanceId: string): boolean => !!document.querySelector(withData('gc-instance', instanceId));

/** In the platform's designer, views are only looked at. */
export function isPreview(args?: { simulation?: unknown } | Unset): boolean {
  if (args && isOn(args.simulation)) return true;
  return typeof vrel.active.page === 'function' && /\/kestova-(flow|engine)\//.test(location.href);
}
