import { ask } from '../../library/server/ask';
import { unknown_error } from '../../library/ui/modal/templates/errors';
import { showServersWords } from '../../pure/failed-request';
import type { Fields, MainQuestion } from '../../types/request';

/** Which servers are asked, and who hears of a failure. */
export interface Road {
  /** Asks the main servers in place of the app's host. */
  main?: MainRoad | false;
  /** Only tidies up: the user is told anyway, unless the question is quiet. */
  failed?(...reasons: any[]): void;
  isQuiet?: boolean;
}

interface MainRoad extends Pick<MainQuestion, 'retries' | 'offline' | 'replayed'> {
  /** Tells that they can't be reached, where an unknown error would say too little. */
  notice?(): unknown;
}

/**
 * Rows, tables and forms come from either kind of servers, as their definition says. Here both fail alike: by themselves
 * the main servers show no failure, and tell of their database's in an ordinary reply.
 */
export function askServers(target: string, fields: Fields, answered: (reply: any) => void, road: Road): void {
  const { main, isQuiet, failed = () => {} } = road;
  if (!main) {
    ask({ target, fields, answered, failed, showsFailure: !isQuiet });
    return;
  }
  const { retries, offline, replayed, notice = unknown_error } = main;
  const fail = (tell: () => unknown): void => {
    failed();
    if (!isQuiet) tell();
  };
  ask({
    to: 'main',
    target,
    fields,
    retries,
    offline,
    replayed,
    answered: (reply) => (reply?.pdo_error ? fail(unknown_error) : answered(reply)),
    failed: (failure) => fail(() => showServersWords(failure) || notice()),
  });
}
