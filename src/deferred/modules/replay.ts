import { isUnset } from '../../pure/nothing';
import { own } from '../../pure/own';
import type { Fields } from '../../types/request';
import { CONTEXT, context } from '../expressions/context';
import { reachApp } from '../records/reach-app';
import { type Outcomes, tellFailure } from '../records/replay';
import { taskLines } from '../records/task-lines';
import type { FlowLink, Instance, Next } from './definition';
import { askGateway } from './gateway';
import { getModuleData } from './loading';
import { keyOfRow } from './rows';
import { engine, instanceOf } from './state';
import { continuation } from './workflows/play';
import { inContextApart, spareNewDialogs } from './workflows/run';

/** A call of the gateway that has waited on the device. */
interface Task extends FlowLink {
  data?: Fields;
  'GC-DATA'?: Record<string, any>;
  PARAMETERS?: Record<string, any>;
  instanceId?: string;
  instance?: Partial<Instance>;
}

/** Sends the call and plays what follows it, all with the context that it was made in, while people go on working. */
export function replay(task: Task & Outcomes): void {
  const { instanceId, moduleId, workflowId, flowId, data, instance, onSuccess } = task;
  if (instanceId && instance?.viewId && !instanceOf(instanceId))
    engine.instanceOptions[instanceId] = instance as Instance;
  const failed = (isRefused?: boolean): void => tellFailure(task, isRefused);
  const sent = (): void => {
    spareNewDialogs();
    if (onSuccess) onSuccess();
  };
  const next: Next = continuation(instanceId, moduleId, workflowId, {});
  const link = { instanceId, moduleId, workflowId, flowId };
  const send = (): void =>
    askGateway({ ...link, data, answered: sent, failed, next, noLoader: true, noOffline: true, replayed: task });

  reachApp(task.app, (app) => {
    task.app = app;
    inContextApart({ context: {}, parameters: { ...task.PARAMETERS }, app }, () => {
      context.SetGCData();
      kesto_register_global_variable(CONTEXT, task['GC-DATA']);
      getModuleData(moduleId, data?.viewId, send, { noLoader: true, failed });
    });
  });
}

/** Names the clicked record, as writes of records name theirs. */
export const recordOfTask = ({ moduleId, data, 'GC-DATA': known }: Task): string =>
  keyOfRow(own<any>(known, data?.viewId)?.DataSources, moduleId);

/** Shows what waits. */
export function inspect({
  moduleId,
  workflowId,
  flowId,
  data,
  inspectContainer,
}: Task & { inspectContainer: JQuery }): void {
  const isSet = ([, value]: [string, unknown]): boolean => !isUnset(value);
  const place = Object.entries({ Base: moduleId, Workflow: workflowId, Flow: flowId }).filter(isSet);
  $(inspectContainer).append(taskLines.pairs(place));
  if (data) $(inspectContainer).append(taskLines.heading('Data'), taskLines.pairs(Object.entries(data).filter(isSet)));
}
