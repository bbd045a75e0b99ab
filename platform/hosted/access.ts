import type { Database } from './database';
import { Failure } from './failure';
import type { Path } from './tree';

/** Whether a client, signed in as `uid` or not at all, may do something. The path ends where that of its rule does. */
type Test = (uid: string | undefined, path: Path, database: Database) => boolean;

const everybody: Test = () => true;
/** The platform itself writes past the rules. */
const nobody: Test = () => false;
const owner: Test = (uid, path) => uid === path[2];
const whoeverAdds: Test = (_, path, database) => database.read(path) === null;

/** The first fitting path decides for all that lies below it; "*" is any key. Nobody may list the keys above them. */
const RULES: Record<string, { read: Test; write: Test }> = {
  whitelabel: { read: everybody, write: nobody },
  hotel_data: { read: everybody, write: nobody },
  group_data: { read: everybody, write: nobody },
  hotel_sync: { read: everybody, write: nobody },
  station_sync: { read: everybody, write: nobody },
  'user_data/qrcodes/*': { read: owner, write: nobody },
  'user_data/*/*': { read: owner, write: owner },
  'temp_user_data/*/*': { read: everybody, write: everybody },
  'testdata/*/*/*': { read: everybody, write: everybody },
  'statistics/*/*/*/*': { read: nobody, write: whoeverAdds },
};

/** Throws unless the client may do all of this. */
export function demand(right: 'read' | 'write', paths: Path[], uid: string | undefined, database: Database): void {
  if (!paths.every((path) => isAllowed(right, path, uid, database)))
    throw new Failure(401, 'Permission denied', 'permission_denied');
}

export function isAllowed(right: 'read' | 'write', path: Path, uid: string | undefined, database: Database): boolean {
  for (const [pattern, rule] of Object.entries(RULES)) {
    const keys = pattern.split('/');
    if (keys.every((key, at) => at < path.length && (key === '*' || key === path[at])))
      return rule[right](uid, path.slice(0, keys.length), database);
  }
  return false;
}
