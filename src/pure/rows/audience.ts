import type { CustomerProfile } from '../../types/customer';
import { isOn } from '../flag';
import { isUnset } from '../nothing';
import { isInSegment } from './customer';
import { listOf } from './row';

/** Whom the owner lets see an article (in its `otherOpts`) or a category (in its `category_opts`). */
export interface Audience {
  enable_device_visibility?: unknown;
  /** Comma lists: `app` and `webapp`; `ios` and `android`. */
  device_visibility?: string;
  device_visibility_os?: string;
  requires_auth?: number | string;
  /** Comma lists of groups of customers. */
  segments?: string;
  not_segments?: string;
}

const LEVELS = ['everybody', 'members', 'members-at-the-tap', 'guests'] as const;

/** Members have an account, guests have none. What is for members at the tap shows to all, and asks for one then. */
export function levelOf({ requires_auth }: Audience): (typeof LEVELS)[number] {
  return LEVELS[Number(requires_auth)] ?? 'everybody';
}

export function admitsDevice(audience: Audience, isInstalled: boolean, system: string | null): boolean {
  const { enable_device_visibility, device_visibility: kinds, device_visibility_os: systems } = audience;
  if (!isOn(enable_device_visibility)) return true;
  if (!listOf(kinds).includes(isInstalled ? 'app' : 'webapp')) return false;
  if (isUnset(systems)) return true;
  if (system === 'IOS' || system === 'ANDROID') return listOf(systems).includes(system.toLowerCase());
  return !(system === 'BROWSER' && isInstalled);
}

export function admitsMember({ segments, not_segments }: Audience, profile: CustomerProfile): boolean {
  const isInOneOf = (list: unknown): boolean => listOf(list).some((id) => isInSegment(profile, id));
  return isUnset(segments) ? !isInOneOf(not_segments) : isInOneOf(segments);
}
