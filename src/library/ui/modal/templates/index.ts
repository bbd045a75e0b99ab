import { boxes, buttons, threeButtons } from './choices';
import { lost_connection, unknown_error, upload_error } from './errors';
import { alert, are_you_sure, link, magic, with_icon } from './messages';
import { check_processes, multiple_processes, new_process } from './processes';
import { block, long_request, please_wait } from './waiting';

/** Ready-made dialogs, so that the same situation looks the same everywhere. */
export const templates = {
  unknown_error,
  lost_connection,
  upload_error,
  please_wait,
  multiple_processes,
  new_process,
  check_processes,
  block,
  long_request,
  are_you_sure,
  magic,
  with_icon,
  alert,
  buttons,
  threeButtons,
  boxes,
  link,
};
