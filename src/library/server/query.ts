// Plug-ins ask the servers with arguments by position. Our own code calls `ask`.
import type { Answered, AuthMode, Failed, Fields, OfflineMethod, Open, Retries, TimeLimit } from '../../types/request';
import { ask } from './ask';

/** Asks the main servers with `use_v4`; else the cloud host, with `cloud` for the endpoint of a plug-in. */
export function query(
  target: string,
  cloud?: boolean | Open,
  fields?: Fields | Open,
  answered?: Answered,
  failed?: Failed,
  use_v4?: boolean | Open,
  timeout?: TimeLimit,
  retries?: Retries,
  auth?: AuthMode | Open,
  offlineMethod?: OfflineMethod | Open,
  offlineCallback?: Answered,
  offlineGroup?: string | number | Open,
): void {
  const question = { target, fields, answered, failed, timeout, retries };
  const offline = { method: offlineMethod, answered: offlineCallback, group: offlineGroup };
  if (use_v4) ask({ ...question, to: 'main', offline });
  else ask({ ...question, to: cloud ? 'plugin' : 'cloud', auth });
}

/** Asks the cloud host. */
export function request(
  target: string,
  fields?: Fields | Open,
  method?: string | Open,
  answered?: Answered,
  failed?: Failed,
  autoLoader?: boolean | Open,
  timeout?: TimeLimit,
  retries?: Retries,
  auth?: AuthMode | Open,
): void {
  ask({ target, fields, method, answered, failed, withLoader: autoLoader === true, timeout, retries, auth });
}

/** Asks the main servers. */
export function fetch(
  target: string,
  fields?: Fields | Open,
  answered?: Answered,
  failed?: Failed,
  timeout?: TimeLimit,
  retries?: Retries,
  offlineMethod?: OfflineMethod | Open,
  offlineCallback?: Answered,
  skipOfflineCheck?: boolean | Open,
  offlineGroup?: string | number | Open,
): void {
  const sendsAnyway = skipOfflineCheck === true;
  const offline = { method: offlineMethod, answered: offlineCallback, group: offlineGroup, sendsAnyway };
  ask({ to: 'main', target, fields, answered, failed, timeout, retries, offline });
}
