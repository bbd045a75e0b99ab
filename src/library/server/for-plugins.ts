// Plug-ins ask the servers with arguments by position. Our own code calls `ask`.
import type { Unset } from '../../pure/nothing';
import type { Answered, AuthMode, Failed, Fields, OfflineMethod, Retries, TimeLimit } from '../../types/request';
import { ask } from './ask';

/** Asks the main servers with `use_v4`; else the cloud host, with `cloud` for the endpoint of a plug-in. */
export function query(
  target: string,
  cloud?: boolean | Unset,
  fields?: Fields | Unset,
  answered?: Answered,
  failed?: Failed,
  use_v4?: boolean | Unset,
  timeout?: TimeLimit,
  retries?: Retries,
  auth?: AuthMode | Unset,
  offlineMethod?: OfflineMethod | Unset,
  offlineCallback?: Answered,
  offlineGroup?: string | number | Unset,
): void {
  if (use_v4)
    fetch(target, fields, answered, failed, timeout, retries, offlineMethod, offlineCallback, false, offlineGroup);
  else ask({ to: cloud ? 'plugin' : 'cloud', target, fields, answered, failed, timeout, retries, auth });
}

/** Asks the cloud host. */
export function request(
  target: string,
  fields?: Fields | Unset,
  method?: string | Unset,
  answered?: Answered,
  failed?: Failed,
  autoLoader?: boolean | Unset,
  timeout?: TimeLimit,
  retries?: Retries,
  auth?: AuthMode | Unset,
): void {
  ask({ target, fields, method, answered, failed, withLoader: autoLoader === true, timeout, retries, auth });
}

/** Asks the main servers. Their failures come without arguments. */
export function fetch(
  target: string,
  fields?: Fields | Unset,
  answered?: Answered,
  failed?: Failed,
  timeout?: TimeLimit,
  retries?: Retries,
  offlineMethod?: OfflineMethod | Unset,
  offlineCallback?: Answered,
  skipOfflineCheck?: boolean | Unset,
  offlineGroup?: string | number | Unset,
): void {
  const sendsAnyway = skipOfflineCheck === true;
  const offline = { method: offlineMethod, answered: offlineCallback, group: offlineGroup, sendsAnyway };
  const told = failed ? () => failed() : undefined;
  ask({ to: 'main', target, fields, answered, failed: told, timeout, retries, offline });
}
