import { isOn } from '../../../../pure/flag';
import { isUnset, type Unset } from '../../../../pure/nothing';
import type { Id } from '../../../../types/content';
import type { Answered } from '../../../../types/request';
import { send } from './send';

type Callback = (() => void) | Unset;
type Texts = Record<string, string>;

interface StatusOptions {
  /** The status that the caller saw. */
  oldStatus?: string | null;
  preventSameStatus?: unknown;
  force?: unknown;
}

/** How stations change orders, and what their guests are told. The page's loader is the caller's. */
export const statusChanges = {
  /** The notice and the completion follow a success, and the callback doesn't wait for them. */
  setStatus(
    orderIds: Id | Id[],
    newStatus: string | null,
    informOrderGroupId?: Id | Unset,
    informText?: string | Unset,
    informIfAllFinished?: unknown,
    completeOrderGroupId?: Id | Unset,
    callback?: Answered,
    args?: StatusOptions | Unset,
  ): void {
    const { oldStatus, preventSameStatus, force } = args || {};
    send({
      target: 'Station/Orders/Status/SetMultiple',
      fields: {
        ids: [orderIds].flat(),
        newStatus,
        oldStatus,
        preventSameStatus: oneIf(preventSameStatus),
        force: oneIf(force),
      },
      lost: 'station_status_lost',
      answered(reply) {
        if (!isUnset(informOrderGroupId))
          statusChanges.inform(informOrderGroupId, newStatus, informText, informIfAllFinished);
        if (!isUnset(completeOrderGroupId)) statusChanges.completeOrderGroup(completeOrderGroupId, '', true, false);
        if (callback) callback(reply);
      },
    });
  },

  inform(id: Id, informType: string | null, text?: string | Unset, ifAllFinished?: unknown, callback?: Callback): void {
    send({
      target: 'Station/Orders/Status/Inform',
      fields: { id, informText: text || '', informType, informIfAllFinished: isOn(ifAllFinished) ? 1 : 0 },
      lost: 'station_notice_lost',
      answered: () => callback && callback(),
    });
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
    send({
      target: 'Station/OrderGroups/Status/Set',
      fields: { status: newStatus || 'finished', updateOrders: oneIf(updateOrders), force: oneIf(force), id },
      lost: 'station_completion_lost',
      answered: callback,
      failed: errorCallback,
    });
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
