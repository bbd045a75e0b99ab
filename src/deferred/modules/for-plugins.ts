// Plug-ins pass arguments by position. Our own code calls what lies behind.
import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import type { Fields } from '../../types/request';
import type { FlowLink, Id, Instance, Next, ViewOptions } from './definition';
import { askGateway } from './gateway';
import { openView } from './views/open';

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

/** Opens a view in a container. `callback` hears of its first drawing. */
export function initView(
  moduleId: Id,
  viewId: Id,
  sourceData: FlowLink | Unset,
  given: JQuery | HTMLElement | Unset,
  isKestovaContentManager?: unknown,
  _unused?: unknown,
  callback?: Instance['callback'],
  _embedded?: unknown,
  noLoader?: unknown,
  opts?: ViewOptions | Unset,
): void {
  const container = given ? $(given as HTMLElement) : null;
  const link = { moduleId, viewId, sourceData: sourceData || null, container };
  openView({ ...link, isKestovaContentManager: isOn(isKestovaContentManager), callback }, opts || {}, noLoader);
}
