import { isRecord } from '../../../pure/deep-merge';
import { sameId } from '../../../pure/same-id';
import type { Entry } from './entry';

/** The ids that this user may see; without a list everybody sees everything. */
function allowedIds(): unknown[] | undefined {
  const permissions = globalThis.$sidebar_permissions;
  if (!permissions || Array.isArray(permissions)) return permissions || undefined;
  if (isRecord(permissions.sidebar)) permissions.sidebar = Object.values(permissions.sidebar);
  return permissions.sidebar ?? Object.values(permissions);
}

export function isAllowed(id: unknown): boolean {
  const ids = allowedIds();
  return !ids || ids.some((allowed) => sameId(allowed, id));
}

/** A menu may also be there for what it holds. */
export function isMenuAllowed(id: unknown, entries: Entry[] = []): boolean {
  if (isAllowed(id)) return true;
  const hasOwnList = !Array.isArray(globalThis.$sidebar_permissions);
  return hasOwnList && id !== 'advanced' && entries.some((entry) => isAllowed(entry.id));
}
