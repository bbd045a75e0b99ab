import { Failure } from './failure';
import { decode, type Exchange } from './http';
import { BUCKET, FILES, readMetadata, type Storage, type StoredFile } from './storage';
import type { Uploads } from './uploads';

/** Whoever knows the name of a file may read, change and delete it: guests without an account upload too. */
export function storageRequest(exchange: Exchange, storage: Storage, uploads: Uploads): unknown {
  const { request, response, url, body } = exchange;
  if (request.method === 'POST') {
    const file = uploads.receive(exchange);
    return file ? describe(file) : {};
  }
  const name = decode(url.pathname.slice(FILES.length + 1));
  if (request.method === 'GET' && !name) return list(storage.names(), url.searchParams);
  const file = storage.get(name);
  if (!file) throw new Failure(404, 'No such file');
  switch (request.method) {
    case 'GET':
      return url.searchParams.get('alt') === 'media' ? send(file, response) : describe(file);
    case 'PATCH':
      Object.assign(file, { metadata: { ...file.metadata, ...readMetadata(body) }, updated: new Date() });
      return describe(file);
    case 'DELETE':
      storage.delete(name);
      response.writeHead(204).end();
      return undefined;
    default:
      throw new Failure(405, `No such method here: ${request.method}`);
  }
}

function describe({ name, content, metadata, downloadTokens, created, updated }: StoredFile): object {
  return {
    ...metadata,
    name,
    bucket: BUCKET,
    size: String(content.length),
    timeCreated: created.toISOString(),
    updated: updated.toISOString(),
    downloadTokens,
  };
}

/** Only pictures show up in the browser by themselves: an uploaded page must never run here. */
function send({ content, metadata }: StoredFile, response: Exchange['response']): void {
  const contentType = metadata.contentType ?? 'application/octet-stream';
  response.writeHead(200, {
    'content-type': contentType,
    'cache-control': metadata.cacheControl ?? 'private, max-age=0',
    'content-disposition': /^image\/(?!svg)/.test(contentType) ? 'inline' : 'attachment',
    'x-content-type-options': 'nosniff',
  });
  response.end(content);
}

/** The files whose name begins so; with a delimiter, those of deeper folders are told by their folder only. */
function list(names: string[], asked: URLSearchParams): object {
  const [prefix, delimiter] = [asked.get('prefix') ?? '', asked.get('delimiter')];
  const items: object[] = [];
  const prefixes = new Set<string>();
  for (const name of names.filter((other) => other.startsWith(prefix))) {
    const end = delimiter ? name.indexOf(delimiter, prefix.length) : -1;
    if (end < 0) items.push({ name, bucket: BUCKET });
    else prefixes.add(name.slice(0, end + 1));
  }
  return { items, prefixes: [...prefixes] };
}
