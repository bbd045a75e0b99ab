import { registryList } from '../../pure/registry';

/** Work of plug-ins that waits for a moment of the start. */
export const moments = {
  /** Runs at the next display of content, or after each one. */
  kesto_register_content_ready(fn: () => void, persistent = false, prepend = false): void {
    if (persistent) registryList('$KESTO_REGISTER_CONTENT_READY_PERSISTENT').push(fn);
    else if (prepend) registryList('$KESTO_REGISTER_CONTENT_READY').unshift(fn);
    else registryList('$KESTO_REGISTER_CONTENT_READY').push(fn);
  },

  /** Runs whenever the platform starts, when settings and app record are there. */
  kesto_register_device_ready(fn: () => void): void {
    registryList('$KESTO_REGISTER_DEVICE_READY').push(fn);
    if (window.$KESTO_DEVICE_IS_READY === true) fn();
  },
};
