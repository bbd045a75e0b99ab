import { div } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import { eachListed } from '../../../pure/each-listed';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { guarded } from '../../../pure/run-all';
import { formsOf } from '../frame/helpers';
import type { Context, StationWorkflow } from './definition';
import { redraw } from './records';
import { runStep } from './steps';

/** One trigger at work. */
export interface TriggerRun {
  module: string;
  form: string;
  args: Context;
  /** The buttons that staff will choose from. */
  actions: JQuery[];
  hasMatched: boolean;
  isStopped: boolean;
  /** Runs a trigger on the same context: of the same form, unless another one is named. */
  fire(trigger: string, module?: string, form?: string): boolean;
  has(trigger: string): boolean;
}

/** Runs the workflows of a trigger, or those of some types. True when it has offered an action, saved or matched. */
export function hasWorkflow(
  module: string,
  form: string,
  types: string | string[] | Unset,
  trigger: string,
  given?: Context | Unset,
): boolean {
  const args = given || {};
  const run: TriggerRun = {
    module,
    form,
    args,
    actions: [],
    hasMatched: false,
    isStopped: false,
    fire: (name, ofModule = module, ofForm = form) => hasWorkflow(ofModule, ofForm, '', name, args),
    has: (name) => !!workflowsOf(module, form, name),
  };
  const wanted = types ? [types].flat() : [];
  for (const workflow of workflowsOf(module, form, trigger) ?? []) {
    if (wanted.length && !wanted.includes(workflow.type ?? '')) continue;
    if (check_dependencies(run, workflow) && check_conditions(workflow)) runStep(run, workflow);
    if (run.isStopped) break;
  }
  if (run.actions.length) offer(run);
  redraw(module, args);
  return run.actions.length > 0 || run.hasMatched;
}

export function workflowsOf(module: string, form: string, trigger: string): StationWorkflow[] | undefined {
  const list: unknown = own(own<any>(formsOf(module), form)?.workflows, trigger);
  if (!Array.isArray(list)) return undefined;
  return eachListed<StationWorkflow, StationWorkflow>(list, `the workflows "${trigger}" of ${module}`, (one) => one);
}

/** All of them run, also after one has failed: definitions count on their effects. */
const check_dependencies = (run: TriggerRun, { dependencies }: StationWorkflow): boolean =>
  (dependencies || []).map((trigger) => run.fire(trigger)).every(Boolean);

const check_conditions = ({ condition }: StationWorkflow): boolean => !condition || isOn(guarded(condition));

function offer({ actions, args }: TriggerRun): void {
  const cancelled = () => {
    if (args.onCancel) args.onCancel();
  };
  const choices = div('vrel-modal-choices station-actions', actions);
  modal.new('', choices, true, [], cancelled, { no_fullscreen: true });
  if (actions.length === 1) actions[0].trigger('click');
}
