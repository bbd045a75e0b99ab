import { getContent } from './content-download';
import { init, skipAuthentication } from './start';
import { checked_in, selectUserType, station } from './user-types';
import { success, verifyToken } from './verify';

/** The session of staff, or of a guest who is checked in to a room. What opens one is deferred, and adds itself to `auth`. */
export const backend_user_types = {
  auth: { verifyToken, success, skipAuthentication },
  /** The stored content stands in for each download. */
  offline: false,
  init,
  getContent,
  selectUserType,
  checked_in,
  station,
};
