import { readValue } from '../../../library/identity/database';
import { firebase } from '../../../library/identity/firebase';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import type { Id } from '../../../types/content';

/** Short messages to one station, from any device of the app. Each overwrites the one before. */
export const messages = {
  /** The last message stays in the database, and is old news to a new listener unless it asks for it. For plug-ins. */
  listenToStationId(
    id: Id,
    handle: (message: string, submessage: string) => void,
    withLastMessage?: unknown,
    onEmpty?: (() => void) | Unset,
  ): void {
    let isNews = isOn(withLastMessage);
    readValue(pathOf(id), 'on', (value) => {
      if (!isNews) isNews = true;
      else if (value?.message) handle(value.message, value.submessage ?? '');
      else if (value === null && onEmpty) onEmpty();
    });
  },

  /** For plug-ins. */
  sendMessageToStationId(id: Id, message: string, submessage?: string): void {
    // The database tells only of changes: without a new time the same message would arrive once.
    lastSent = Math.max(Date.now(), lastSent + 1);
    new firebase.database().expose().update(pathOf(id), { message, submessage, ts: lastSent });
  },
};

let lastSent = 0;

const pathOf = (id: Id): string => `${firebase.getUniqueDomainLink()}/customStationListener/${id}`;
