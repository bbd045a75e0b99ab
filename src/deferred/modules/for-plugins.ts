// Plug-ins pass arguments by position. Our own code calls what lies behind.
import type { Unset } from '../../pure/nothing';
import type { Fields } from '../../types/request';
import type { Id, Next } from './definition';
import { askGateway } from './gateway';

/** Has the servers do a flow's work. */
export function gateway(
  instanceId: string | Unset,
  moduleId: Id,
  workflowId: Id,
  flowId: Id,
  data?: Fields | Unset,
  onResult?: ((reply: any) => void) | Unset,
  next?: Next | Unset,
  noLoader?: unknown,
  noOffline?: unknown,
  offlineCallback?: (() => void) | Unset,
  onError?: ((isRefused: boolean) => void) | Unset,
): void {
  const link = { instanceId, moduleId, workflowId, flowId };
  askGateway({ ...link, data, answered: onResult, failed: onError, next, noLoader, noOffline, kept: offlineCallback });
}
