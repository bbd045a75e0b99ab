import { lost_connection, unknown_error, upload_error } from './errors';
import { alert, are_you_sure } from './messages';
import { block, long_request, please_wait } from './waiting';

/** Ready-made dialogs, so that the same situation looks the same everywhere. More lie in `deferred/ui/dialogs/`. */
export const templates = {
  unknown_error,
  lost_connection,
  upload_error,
  please_wait,
  block,
  long_request,
  are_you_sure,
  alert,
};
