import { withOwnGlobals } from '../../../library/server/fields';
import { eachListed } from '../../../pure/each-listed';
import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { sameId } from '../../../pure/same-id';
import { context, inContext } from '../../expressions/context';
import { WorkflowExpressionResolver as resolve } from '../../expressions/resolve';
import type { ClickArgs, Flow, FlowType, Id, Next, Workflow } from '../definition';
import { groupsOf, someGroupHolds } from '../groups';
import { getModuleData } from '../loading';
import { clickedRow } from '../rows';
import { getFlow, getWorkflow, instanceOf, isOnPage, moduleRecord } from '../state';
import { dropResults, inRun, ownResults, type Run, takeLateResult } from './run';

const BETWEEN_FLOWS = 10;

/** Plays the workflows of modules: trees of flows, each of which follows an outcome of the one before. */
export const workflows = {
  /** The types of flows, by name. */
  workflows: {} as Record<string, FlowType>,
  /** The types of plug-ins have been added. */
  extended: false,
  /** By workflow: the view that it has opened, which needs its results as long as it is shown. */
  viewsReferrer: {} as Record<string, string>,
  play_workflow,
  play_flow,
};

/** Plays the flows that follow `source`, else the first ones, as far as they fit the trigger. */
function play_workflow(
  instanceId: string | Unset,
  trigger: Id | Unset,
  moduleId: Id,
  workflowId: Id,
  source?: Id | Unset,
  chained?: boolean | Unset,
  clickArgs?: ClickArgs | Unset,
): void {
  if (!workflows.extended) Object.assign(workflows.workflows, window.$KESTO_REGISTER_QE_WORKFLOW);
  workflows.extended = true;
  const outcome = isUnset(trigger) ? 'noCondition' : trigger;
  const args = clickArgs || {};

  const play = (run: Run): void => {
    if (chained !== true)
      for (const id of systemWorkflows(moduleId)) play_workflow(instanceId, outcome, moduleId, id, '', true);
    const workflow = getWorkflow(moduleId, workflowId);
    if (!workflow) {
      console.warn(`The module ${moduleId} has no workflow ${workflowId}.`);
      return;
    }
    if (isUnset(source)) tellOfLostFlows(workflow, workflowId);
    ownResults(run, workflowId);

    // One that waits for another outcome plays no more than a disabled one, but neither lets the workflow end.
    const following = flowsOf(workflow).filter(([, flow]) => follows(flow, source));
    const close = openBranch(run, workflowId);
    for (const [flowId, { flow_condition }] of following)
      if (isUnset(flow_condition) || sameId(flow_condition, outcome))
        workflows.play_flow(instanceId, moduleId, workflowId, flowId, args);
    close(!following.length);
    if (!following.length && workflow.flows && args.onWorkflowCompleted) args.onWorkflowCompleted();
  };
  inRun(instanceId, (run) => {
    context.SetGCData();
    getModuleData(moduleId, instanceOf(instanceId)?.viewId, () => play(run));
  });
}

export function getSystemWorkflows(moduleId: Id, callback: (ids: string[]) => void): void {
  getModuleData(moduleId, '', () => callback(systemWorkflows(moduleId)));
}

const systemWorkflows = (moduleId: Id): string[] =>
  eachListed(
    moduleRecord(moduleId)?.workflows,
    `the workflows of ${moduleId}`,
    ({ workflow_type }, id) => isUnset(workflow_type) && id,
  );

const flowsOf = ({ flows }: Workflow) => eachListed(flows, "a workflow's flows", (flow, id) => [id, flow] as const);

const follows = ({ flow_chain }: Flow, source: Id | Unset): boolean =>
  isUnset(flow_chain) ? isUnset(source) : sameId(flow_chain, source);

/** A flow that follows one which has gone never plays, unless another jumps to it. */
function tellOfLostFlows(workflow: Workflow, workflowId: Id): void {
  for (const [flowId, { flow_chain }] of flowsOf(workflow))
    if (!isUnset(flow_chain) && !own(workflow.flows, flow_chain))
      console.warn(`The flow ${flowId} of the workflow ${workflowId} follows ${flow_chain}, which is not there.`);
}

/** Plays one flow, whatever it is chained to, unless its filter or its switch says no. */
function play_flow(
  instanceId: string | Unset,
  moduleId: Id,
  workflowId: Id,
  flowId: Id,
  clickArgs?: ClickArgs | Unset,
): void {
  const flow = getFlow(moduleId, workflowId, flowId);
  if (!flow) {
    console.warn(`The workflow ${workflowId} of the module ${moduleId} has no flow ${flowId}.`);
    return;
  }
  const type = own(workflows.workflows, flow.flow_type);
  if (!type?.play) {
    console.warn(`Missing Play Function for Workflow Type: ${flow.flow_type}`);
    return;
  }
  inRun(instanceId, (run) => {
    ownResults(run, workflowId);
    if (!passesFilter(flow, instanceId, workflowId)) return;
    if (isOn(flow.disabled)) {
      console.log(`*** PLAY FLOW [DISABLED] : ${flowId} moduleId:${moduleId}`);
      return;
    }
    // Results are merged: what is left of an earlier one would pass for a part of the new.
    context.RemoveFromGCData(workflowId, flowId);
    const args = clickArgs || {};
    const close = openBranch(run, workflowId);
    const goOn = continuation(instanceId, moduleId, workflowId, args);
    const inOwnRun = withOwnGlobals((...where: Parameters<Next>) => {
      goOn(...where);
      close();
    });
    const next: Next = (...where) => {
      takeLateResult(run, workflowId, flowId);
      inOwnRun(...where);
    };
    vrel.try(
      () => type.play?.(instanceId || '', moduleId, workflowId, flowId, flow, args, next),
      (error) => {
        console.error(`The flow ${flowId} of the type "${flow.flow_type}" fails.`, error);
        close();
      },
    );
  });
}

function passesFilter(flow: Flow, instanceId: string | Unset, workflowId: Id): boolean {
  const filter = flow.flow_condition_filter;
  if (!groupsOf(filter).flat().length) return true;
  const before = isUnset(flow.flow_chain) ? undefined : inContext(workflowId, flow.flow_chain);
  const read = (key: string): unknown => {
    if (key.includes('/') && inContext(workflowId))
      return key.split('/').reduce((inside, name) => own(inside, name), before);
    if (key.includes('{') && key.includes('}')) return resolve(key);
    if (own(before, key) !== undefined) return before[key];
    const row = clickedRow(instanceId);
    return row ? own(row, key) : '';
  };
  return someGroupHolds(filter, (key, { comparison }) => [read(key), resolve(comparison)]);
}

/** The `next` of a flow in this place. It belongs to the run that is at work when it is called. */
export function continuation(instanceId: string | Unset, moduleId: Id, workflowId: Id, clickArgs: ClickArgs): Next {
  return (source, trigger, otherWorkflow, gotoFlowId, otherModule) =>
    inRun(instanceId, (run) => {
      const [inModule, inWorkflow] = [otherModule || moduleId, otherWorkflow || workflowId];
      const close = openBranch(run, workflowId);
      const play = (): void => {
        if (isUnset(gotoFlowId))
          workflows.play_workflow(
            instanceId,
            trigger,
            inModule,
            inWorkflow,
            sameId(inModule, moduleId) ? source : '', // no flow of another module follows one of this
            true,
            clickArgs,
          );
        else
          getModuleData(inModule, instanceOf(instanceId)?.viewId, () =>
            workflows.play_flow(instanceId, inModule, inWorkflow, gotoFlowId, clickArgs),
          );
        close();
      };
      setTimeout(withOwnGlobals(play), BETWEEN_FLOWS);
    });
}

/** Returns what closes the branch. The results go when some branch has come to its end, and no other is open. */
function openBranch({ branches }: Run, workflowId: Id): (hasEnded?: boolean) => void {
  const key = String(workflowId);
  const count = branches.get(key) ?? { open: 0, hasEnded: false };
  branches.set(key, count);
  count.open += 1;
  let isOpen = true;
  return (hasEnded) => {
    if (!isOpen) return;
    isOpen = false;
    count.open -= 1;
    count.hasEnded ||= !!hasEnded;
    if (count.open || !count.hasEnded) return;
    count.hasEnded = false;
    end(key);
  };
}

function end(workflowId: string): void {
  const opened = own(workflows.viewsReferrer, workflowId);
  if (opened && isOnPage(opened)) return;
  delete workflows.viewsReferrer[workflowId];
  dropResults(workflowId);
}
