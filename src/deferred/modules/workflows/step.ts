import type { Unset } from '../../../pure/nothing';
import { inContext } from '../../expressions/context';
import type { ClickArgs, Flow, FlowLink, FlowType, Id, Next } from '../definition';
import { askGateway } from '../gateway';

/** A flow that is being played, as our own types get it. */
export interface Step extends FlowLink {
  instanceId: string;
  flow: Flow;
  clickArgs: ClickArgs;
  next: Next;
  /** Lets the flows play that wait for this outcome. */
  hand(outcome: Id): void;
}

export type StepTypes = Record<string, (step: Step) => void>;

/** Our own types in the form in which plug-ins bring theirs. */
export function asFlowTypes(types: StepTypes): Record<string, FlowType> {
  const asType = (play: StepTypes[string]): FlowType => ({
    play(instanceId, moduleId, workflowId, flowId, flow, clickArgs, next) {
      const hand = (outcome: Id): void => next(flowId, outcome);
      play({ instanceId, moduleId, workflowId, flowId, flow, clickArgs: clickArgs || {}, next, hand });
    },
  });
  return Object.fromEntries(Object.entries(types).map(([name, play]) => [name, asType(play)]));
}

export const resultOf = ({ workflowId, flowId }: Step): any => inContext(workflowId, flowId);

/** Tells whoever started the workflow that the row may have changed. */
export function callBack({ clickArgs: { callback } }: Step): void {
  if (callback) callback();
}

/** Has the servers do the step. The workflow goes on as they say; without a line the work may wait as a task. */
export function sendStep(step: Step, done?: (reply: any) => void, noLoader?: unknown): void {
  askGateway({ ...step, answered: done, noLoader });
}

/** Fetches what the step is about to show. That never waits as a task: nobody would see it. */
export function fetchForStep(step: Step, done: (reply: any) => void, onError?: (() => void) | Unset): void {
  askGateway({ ...step, next: undefined, answered: done, failed: onError, noOffline: true });
}
