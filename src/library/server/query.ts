import type { Answered, AuthMode, Failed, Fields, OfflineMethod, Open, Retries, TimeLimit } from '../../types/request';
import { fetch } from './fetch';
import { request } from './request';

/**
 * The one road to the platform's servers: to the main servers with `use_v4`, else to the cloud host of the running app.
 * With `cloud` the target is an endpoint of a plug-in, whose name comes first. Nothing is returned; one of the callbacks
 * gets the result.
 */
export function query(
  target: string,
  cloud?: boolean | Open,
  obj?: Fields | Open,
  successCallback?: Answered,
  errorCallback?: Failed,
  use_v4?: boolean | Open,
  timeout?: TimeLimit,
  retryAmount?: Retries,
  auth_with?: AuthMode | Open,
  offlineCapabilityMethod?: OfflineMethod | Open,
  offlineCallback?: Answered,
  offlineRequestGroupId?: string | number | Open,
): void {
  if (use_v4)
    fetch(
      target,
      obj,
      successCallback,
      errorCallback,
      timeout,
      retryAmount,
      offlineCapabilityMethod,
      offlineCallback,
      false,
      offlineRequestGroupId,
    );
  else {
    const path = cloud ? pluginPath(target) : target;
    request(path, obj, 'POST', successCallback, errorCallback, false, timeout, retryAmount, auth_with);
  }
}

function pluginPath(target: string): string {
  const [plugin] = target.split('/');
  return `kestoin/${plugin}/cloud/${target.replace(`${plugin}/`, '')}`;
}
