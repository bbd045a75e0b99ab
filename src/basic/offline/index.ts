/** Page functions that keep the app usable without the main servers. Plug-ins call them too. */
export { kesto_get_offline_capability, kesto_handle_offline, kesto_prepare_for_offline } from './capability';
export { kesto_connectivity_test } from './connectivity-test';
export { kesto_is_own_task } from './owner';
export { kesto_forget_offline_replies, kesto_update_offline_cache } from './replies';
export {
  kesto_create_offline_interval,
  kesto_is_offline,
  kesto_is_online,
  kesto_we_are_offline,
  kesto_we_are_online,
} from './state';
export { kesto_change_offline_tasks, kesto_get_offline_tasks } from './tasks';
export { kesto_get_offline_upload } from './uploads';
