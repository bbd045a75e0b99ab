import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import type { Answered, Failed, OfflineMethod, OfflineTask } from '../../types/request';
import type { Settings } from '../../types/settings';
import { readReply, storeReply } from './replies';
import { queueTask } from './tasks';
import { parkUpload } from './uploads';

const PLUGIN = 'offline_capability';

/**
 * The method when the app may work offline in that way, else nothing. Callers also pass a function through here, to
 * have it only while the capability is on.
 */
export function kesto_get_offline_capability<Method>(method: Method, condition?: () => unknown): Method | undefined {
  const isSet = (setting: keyof Settings): boolean => isOn(global_settings[setting]);
  if (!vrel.plugins.hasPlugin(PLUGIN) || (condition && !isOn(condition()))) return;
  if (isSet('disable_offline_cap') || isSet('disable_offline_cap_mobile')) return;
  if (method === 'cache') return isSet('disable_offline_cap_cache') ? undefined : method;
  return isTask(method) && isSet('disable_offline_cap_tasks') ? undefined : method;
}

/**
 * Deals with a main-server request on the device: answers it from the last good reply, or keeps its work for later. A
 * reply goes to the offline callback when there is one. When the user declines to queue a task, nobody is called.
 */
export function kesto_handle_offline(
  requestId: string,
  method: OfflineMethod | Unset,
  success?: Answered,
  error?: Failed,
  offlineCallback?: Answered,
  retryOnline?: (() => void) | Unset,
  groupId?: string | number | Unset,
): void {
  if (method === 'cache')
    readReply(requestId, groupId, (reply) => {
      if (reply) (offlineCallback || success || ignore)(reply);
      else (retryOnline || error || ignore)();
    });
  if (typeof method !== 'object' || method === null) return;

  method.created_date = time.timestamp.UTC();
  if (isTask(method)) queueTask(method, offlineCallback || ignore, error || vrel.popup.unknown_error);
  else if ('upload' in method) parkUpload(requestId, method, success || ignore, error || ignore);
}

/** Keeps a good reply for the time without a connection. */
export function kesto_prepare_for_offline(
  requestId: string,
  method: OfflineMethod | Unset,
  reply: unknown,
  groupId?: string | number | Unset,
): void {
  if (method === 'cache') storeReply(requestId, groupId, reply);
}

const isTask = (method: unknown): method is OfflineTask => !!(method as OfflineTask | undefined)?.task;
const ignore = (): void => {};
