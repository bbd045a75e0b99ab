import { keptAddressee } from '../../library/server/addressee';
import { ask } from '../../library/server/ask';
import { modal } from '../../library/ui/modal';
import { isRefusal, showServersWords } from '../../pure/failed-request';
import { isOn } from '../../pure/flag';
import { isUnset, type Unset } from '../../pure/nothing';
import { sameId } from '../../pure/same-id';
import { closeWaitModals } from '../../pure/wait-modals';
import type { FailedRequest, Fields, ReplayedTask } from '../../types/request';
import { context, inContext } from '../expressions/context';
import { markWork } from '../records/marks';
import { overtake } from '../records/waiting-changes';
import type { Flow, FlowLink, Id, Next } from './definition';
import { clickedRow, keyOfRow, patchRows } from './rows';
import { getFlow, instanceOf } from './state';
import { awaitReplay } from './workflows/run';

interface FlowWork extends FlowLink {
  instanceId: string | Unset;
  data?: Fields | Unset;
  answered?: ((reply: any) => void) | Unset;
  /** Whoever gives it tells the user of a failure, or decides not to. */
  failed?: ((isRefused: boolean) => void) | Unset;
  /** Plays the flows that follow. */
  next?: Next | Unset;
  noLoader?: unknown;
  /** It never waits as a task. */
  noOffline?: unknown;
  /** It waits as a task. */
  kept?: (() => void) | Unset;
  replayed?: ReplayedTask;
}

/** Has the servers do a flow's work. They find it by its ids, and read and answer through the context. */
export function askGateway(work: FlowWork): void {
  const { instanceId, moduleId, workflowId, flowId, answered, failed, kept, next, noLoader, replayed } = work;
  const opened = instanceOf(instanceId);
  const fields = { ...work.data, ...(opened && { viewId: opened.viewId }), workflowId, flowId };
  const instance = opened ? { moduleId: opened.moduleId, viewId: opened.viewId } : {};
  // Copied now: the failure that turns it into a task may come after the next click.
  const taskArguments = () =>
    JSON.parse(
      JSON.stringify({
        moduleId,
        workflowId,
        flowId,
        data: fields,
        'GC-DATA': inContext(),
        instanceId,
        instance,
        PARAMETERS: globalThis.$PARAMETERS,
        app: keptAddressee(),
      }),
    );
  const keepOrder = overtake(keyOfRow(clickedRow(instanceId), moduleId), replayed);
  const task = !isOn(work.noOffline) && { task: 'vrel.custom_modules.gateway', arguments: taskArguments() };
  const { SYS: moments, ...known } = inContext() ?? {};
  // What is only fetched is asked for anew, and a task repeats itself.
  const mark = task || replayed ? markWork(fields, known, moments) : undefined;

  const stopLoader = (): void => void (isOn(noLoader) || loader.stop());
  const fail = (isRefused: boolean, failure?: FailedRequest): void => {
    stopLoader();
    if (failed) failed(isRefused);
    else tellOfFailure(isRefused, failure);
  };

  if (!isOn(noLoader)) loader.start();
  ask({
    to: 'main',
    target: 'custom_modules/WorkflowGateway/Go',
    fields,
    replayed,
    offline: {
      method: task && kesto_get_offline_capability(task),
      unanswered: replayed ? undefined : mark?.keep,
      answered() {
        mark?.drop();
        loader.stop();
        awaitReplay();
        if (kept) kept();
      },
    },
    isFinal: isRefusal,
    failed: (failure) => fail(!!failure && isRefusal(failure), failure),
    answered(reply) {
      mark?.drop();
      if (reply?.pdo_error) {
        fail(true);
        return;
      }
      stopLoader();
      patchClickedRow(instanceId, keepOrder);
      if (deletesRow(getFlow(moduleId, workflowId, flowId), clickedRow(instanceId)?.$moduleId ?? moduleId))
        keepOrder({ deleted: 1 });
      if (answered) answered(reply);
      if (next && !next_flows(reply?.next_flows, moduleId, next)) next(flowId, 'onSuccess');
    },
  });
}

/** A workflow may also delete records of other modules than that of the clicked row. */
const deletesRow = (flow: Flow | undefined, rowModule: Id): boolean =>
  flow?.flow_type === 'delete' && (isUnset(flow.moduleId) || sameId(flow.moduleId, rowModule));

function tellOfFailure(isRefused: boolean, failure?: FailedRequest): void {
  closeWaitModals();
  const { unknown_error, lost_connection } = modal.templates;
  if (!showServersWords(failure)) (isRefused ? unknown_error : lost_connection)();
}

function patchClickedRow(instanceId: string | Unset, keepOrder: (accepted: Fields) => void): void {
  const row = clickedRow(instanceId);
  for (const [moduleId, fields] of Object.entries<any>(inContext('forLocalCache') ?? {})) {
    if (!row) continue;
    patchRows(moduleId, [row.id], fields);
    keepOrder(fields);
  }
  context.RemoveFromGCData('forLocalCache');
}

type NextFlow = FlowLink & { condition?: string };

/** Goes on with the flows that a reply names, and tells whether it named any. */
export function next_flows(list: NextFlow[] | Record<string, NextFlow> | Unset, moduleId: Id, next: Next): boolean {
  const entries = Object.values(list || []); // some servers write a list with gaps as a record
  for (const { moduleId: other, workflowId, flowId, condition } of entries) {
    if (other && String(other) !== String(moduleId)) next('', condition, workflowId, flowId, other);
    else next(getFlow(moduleId, workflowId, flowId)?.flow_chain, 'onSuccess', workflowId, flowId);
  }
  return entries.length > 0;
}
