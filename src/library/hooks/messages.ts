import type { Unset } from '../../pure/nothing';
import { registry } from '../../pure/registry';
import { firebase } from '../identity/firebase';

/** Short messages from a plug-in at the station to the same plug-in on a customer's device. */
export const messages = {
  /** A customer holds one message at a time: it is gone as soon as the device has read it. */
  kesto_send_message(uid: string, plugin: string, action: string, value: unknown, done?: (() => void) | Unset): void {
    const message = { plugin_identifier: plugin, action, value };
    new firebase.database().expose().update(`temp_user_data/messages/${uid}`, message, () => done && done());
  },

  kesto_listen_on_message(plugin: string, action: string, fn: (value: any) => void): void {
    registry('$KESTO_LISTEN_ON_MESSAGE', plugin)[action] = fn;
  },
};
