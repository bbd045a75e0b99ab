import { demand } from './access';
import { type Change, childChanges, type Database } from './database';
import { Failure } from './failure';
import { decode, type Exchange, json, jsonRecord } from './http';
import { type Path, parsePath, toPlain } from './tree';

/** The database over plain requests at `/<path>.json`. "Bearer owner" is the local administrator, others are nobody. */
export function databaseRequest({ request, url, body }: Exchange, database: Database): unknown {
  const path = parsePath(decode(url.pathname.replace(/\.json$/, '')));
  const isOwner = request.headers.authorization === 'Bearer owner';
  if (request.method === 'GET') {
    if (!isOwner) demand('read', [path], undefined, database);
    return toPlain(database.read(path));
  }
  const [value, changes] = wish(request.method, path, body);
  const places = changes.map((change) => change.path);
  if (!isOwner) demand('write', places, undefined, database);
  database.write(changes);
  return value;
}

/** What the caller wants to store; it is also the answer. */
function wish(method: string | undefined, path: Path, body: Buffer): [value: unknown, changes: Change[]] {
  const value = method === 'DELETE' ? null : method === 'PATCH' ? jsonRecord(body) : json(body);
  if (method === 'PATCH') return [value, childChanges(path, value as object)];
  if (method === 'PUT' || method === 'DELETE') return [value, [{ path, value }]];
  throw new Failure(405, `No such method here: ${method}`);
}
