import type { Addressee } from '../../types/request';
import { active, shownMember } from '../core/active';
import { presentTrip } from '../core/trip';
import { chooseMode, isSessionMode } from './authentication';

let given: Addressee | undefined;

/**
 * The app that a question is for: the one whose content is on the screen when it is asked. People go on to another one
 * while servers work, so whatever is sent later asks for it at once.
 */
export const addressee = (): Addressee =>
  given ?? {
    uid: globalThis.pApi_uid,
    host: globalThis.pApi_fqdn,
    member: presentTrip() ? shownMember() : active.hotel(), // one that is on its way counts as open already
    serverToken: globalThis.pApi_serverToken,
    origin: fqdn,
    store: globalThis.loc?.cms_stores_id ?? '',
  };

/** What waits on the device keeps it. A session has an app of its own, and finds it wherever it has moved. */
export const keptAddressee = (): Addressee | undefined => (isSessionMode(chooseMode()) ? undefined : addressee());

/** Work for an app that may have left the screen puts it in place meanwhile. Returns the one before, to be put back. */
export function address(app: Addressee | undefined): Addressee | undefined {
  const before = given;
  given = app;
  return before;
}

export const isOnScreen = (app: Addressee | undefined): boolean => !app || app.uid === globalThis.pApi_uid;
