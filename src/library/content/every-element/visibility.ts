import { parseJson } from '../../../pure/json';
import { admitsDevice, admitsMember, levelOf } from '../../../pure/rows/audience';
import { firebase } from '../../identity/firebase';

/** Whether an element must be hidden. `strict` also hides what is open until it is tapped. */
export function requiresAuth(options: unknown, strict = false): boolean {
  const audience = parseJson(options);
  if (!admitsDevice(audience, isDeviceApp, platform)) return true;
  const level = levelOf(audience);
  const { auth } = firebase;
  if (level === 'members' || (level === 'members-at-the-tap' && strict))
    return !auth.isRealUser() || !admitsMember(audience, auth.user_data.profile);
  return level === 'guests' && auth.isRealUser();
}
