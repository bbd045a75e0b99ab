import { say } from '../../../../library/ui/say';
import { isOn } from '../../../../pure/flag';
import { isUnset, type Unset } from '../../../../pure/nothing';
import { isLine } from '../../../../pure/rows/order';
import { sameId } from '../../../../pure/same-id';
import type { Id } from '../../../../types/content';
import type { OrderRow } from '../../../../types/orders';
import type { Answered, Fields } from '../../../../types/request';
import { isSettled } from '../cancelled';
import { isOvertaken, withNewestRows } from './newest-rows';
import { type Change, send, tell } from './send';

type Callback = (() => void) | Unset;
type Texts = Record<string, string>;

export interface StatusOptions {
  /** The status that the caller saw. */
  oldStatus?: string | null;
  preventSameStatus?: unknown;
  force?: unknown;
  /** The rows as the caller saw them. By these a repeat leaves what a colleague has settled since. */
  seen?: OrderRow[];
}

export interface StatusChange extends StatusOptions {
  ids: Id | Id[];
  status: string | null;
  /** The order whose guest is told. */
  informed?: Id | Unset;
  text?: string | Unset;
  informIfAllFinished?: unknown;
  /** The order that is completed with it. */
  completed?: Id | Unset;
  answered?: Answered;
}

/** The notice and the completion follow a success, and the callback doesn't wait for them. */
export function changeStatus(change: StatusChange): void {
  const { ids, status, informed, answered, seen } = change;
  const about = seen?.[0]?.order_number;
  send({
    target: 'Station/Orders/Status/SetMultiple',
    fields: {
      ids: [ids].flat(),
      newStatus: status,
      oldStatus: change.oldStatus,
      preventSameStatus: oneIf(change.preventSameStatus),
      force: oneIf(change.force),
    },
    lost: 'station_status_lost',
    about,
    renew: seen && ((go, failed) => withNewestRows(seen[0], (rows) => dropOvertaken(change, rows, go), failed)),
    answered(reply) {
      say(label(`order_status_${status}`));
      if (!isUnset(informed)) inform(informed, status, change.text, change.informIfAllFinished, { about });
      if (!isUnset(change.completed)) completeSettled(change.completed, about);
      if (answered) answered(reply);
    },
  });
}

/** An order that has been taken up again meanwhile isn't completed either: that would finish all its rows. */
function dropOvertaken(change: StatusChange, rows: OrderRow[], go: (left: Fields) => void): void {
  const { ids, status, seen = [] } = change;
  const rowOf = (id: Id, list: OrderRow[]) => list.find((row) => sameId(row.id_order, id));
  const left = [ids].flat().filter((id) => {
    const row = rowOf(id, rows);
    return !row || !isOvertaken(row, rowOf(id, seen), status);
  });
  const isDone = (row: OrderRow) => isSettled(row) || left.some((id) => sameId(id, row.id_order));
  // A plug-in may complete an order whose other lines are open.
  const wasOpen = ({ id_order }: OrderRow) => seen.some((row) => sameId(row.id_order, id_order) && !isSettled(row));
  if (!rows.filter(isLine).every((row) => isDone(row) || wasOpen(row))) change.completed = '';
  if (left.length) go({ ids: left });
  else tell('station_status_lost', label('409_error_text'), seen[0]?.order_number);
}

/** A repeat would also finish what a colleague has taken up again since. */
function completeSettled(id: Id, about: string | undefined): void {
  complete(id, 'finished', true, false, {
    about,
    renew: (go, failed) =>
      withNewestRows(
        { id_order_group: id },
        (rows) => (rows.filter(isLine).every(isSettled) ? go() : loader.stop()),
        failed,
      ),
  });
}

function complete(id: Id, status: string, updateOrders: unknown, force: unknown, how: Partial<Change>): void {
  send({
    target: 'Station/OrderGroups/Status/Set',
    fields: { status, updateOrders: oneIf(updateOrders), force: oneIf(force), id },
    lost: 'station_completion_lost',
    ...how,
  });
}

function inform(
  id: Id,
  informType: string | null,
  text: string | Unset,
  ifAllFinished: unknown,
  how: Partial<Change>,
): void {
  send({
    target: 'Station/Orders/Status/Inform',
    fields: { id, informText: text || '', informType, informIfAllFinished: isOn(ifAllFinished) ? 1 : 0 },
    lost: 'station_notice_lost',
    ...how,
  });
}

/** How stations change orders, and what their guests are told. The page's loader is the caller's. */
export const statusChanges = {
  inform(id: Id, informType: string | null, text?: string | Unset, ifAllFinished?: unknown, callback?: Callback): void {
    inform(id, informType, text, ifAllFinished, { answered: () => callback && callback() });
  },

  /** A notice in the caller's own words, by language. For plug-ins. */
  customInform(fb_uid: string, title: Texts, text: Texts, data?: object | Unset, callback?: Callback): void {
    for (const [name, texts] of Object.entries({ title, text })) {
      if (typeof texts !== 'object' || texts === null) {
        console.warn(`${name} must be an object with required language "en"  - Inform cannot be sent.`);
        return;
      }
      texts.en ||= texts.de;
    }
    send({
      target: 'Station/Orders/Status/CustomInform',
      fields: { fb_uid, title, text, data },
      lost: 'station_notice_lost',
      answered: () => callback && callback(),
    });
  },

  completeOrderGroup(
    id: Id,
    newStatus?: string | Unset,
    updateOrders?: unknown,
    force?: unknown,
    callback?: Answered,
    errorCallback?: Callback,
  ): void {
    complete(id, newStatus || 'finished', updateOrders, force, { answered: callback, failed: errorCallback });
  },

  /** For what a plug-in keeps of a row in a table of its own, such as ingredients. For plug-ins. */
  setStatusExtension(
    name: string,
    id: Id,
    oldStatus: string | null,
    status: string | null,
    callback?: Answered,
    errorCallback?: Callback,
  ): void {
    send({
      target: 'Station/Orders/Status/Extensions/Set',
      fields: { name, id, status, oldStatus },
      lost: 'station_status_lost',
      answered: callback,
      failed: errorCallback,
    });
  },
};

const oneIf = (flag: unknown): 1 | undefined => (isOn(flag) ? 1 : undefined);
