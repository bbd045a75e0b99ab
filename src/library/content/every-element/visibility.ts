import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';

/** Whom the owner lets see an element. */
interface Rules {
  enable_device_visibility?: unknown;
  /** Comma lists: `app` and `webapp`; `ios` and `android`. */
  device_visibility?: string;
  device_visibility_os?: string;
  requires_auth?: number | string;
  /** Comma lists of groups of customers. */
  segments?: string;
  not_segments?: string;
}

/** Signed-in customers; everybody, who then signs in at the tap; guests. */
const [MEMBERS, AT_THE_TAP, GUESTS] = [1, 2, 3];

const lists = (list: unknown, name: string): boolean =>
  String(list ?? '')
    .split(',')
    .includes(name);

/** Whether an element must be hidden. `strict` also hides what is open until it is tapped. */
export function requiresAuth(options: unknown, strict = false): boolean {
  if (isUnset(options)) return false;
  const rules: Rules = parseJson(options);
  if (isOn(rules.enable_device_visibility) && !isForThisDevice(rules)) return true;
  const level = Number(rules.requires_auth);
  const { isRealUser } = vrel.firebase.auth;
  if (level === MEMBERS || (level === AT_THE_TAP && strict)) return !isRealUser() || !isInSegments(rules);
  return level === GUESTS && isRealUser();
}

function isForThisDevice({ device_visibility, device_visibility_os: systems }: Rules): boolean {
  if (!lists(device_visibility, isDeviceApp ? 'app' : 'webapp')) return false;
  if (isUnset(systems)) return true;
  if (platform === 'IOS') return lists(systems, 'ios');
  if (platform === 'ANDROID') return lists(systems, 'android');
  return !(platform === 'BROWSER' && isDeviceApp);
}

function isInSegments({ segments, not_segments }: Rules): boolean {
  const theirs = vrel.firebase.auth.user_data.profile.segments ?? {};
  const isInOneOf = (list: string): boolean => list.split(',').some((id) => isOn(theirs[`segment_id_${id}`]));
  if (!isUnset(segments)) return isInOneOf(String(segments));
  return isUnset(not_segments) || !isInOneOf(String(not_segments));
}
