import type { ClickArgs, FlowLink } from '../definition';
import { workflows } from './play';

/** Plays a workflow from its first flows, as a click does. */
export function startWorkflow(
  instanceId: string,
  { moduleId, workflowId }: Omit<FlowLink, 'flowId'>,
  clickArgs: ClickArgs,
): void {
  workflows.play_workflow(instanceId, 'noCondition', moduleId, workflowId, null, false, clickArgs);
}
