import { randomUUID } from 'node:crypto';
import { Failure } from './failure';
import type { Exchange } from './http';
import { type Metadata, readMetadata, type Storage, type StoredFile } from './storage';

interface Upload {
  name: string;
  metadata: Metadata;
  pieces: Buffer[];
  size: number;
  /** Set when the last piece has come. */
  file?: StoredFile;
}

/** Takes in files. A small one comes whole; a large one in pieces, and goes on after a lost connection. */
export class Uploads {
  readonly #uploads = new Map<string, Upload>();

  constructor(readonly storage: Storage) {}

  /** Returns the file when this request has completed it. */
  receive({ request, response, url, body }: Exchange): StoredFile | undefined {
    const { headers } = request;
    const name = url.searchParams.get('name');
    if (!name) throw new Failure(400, 'The file needs a name');
    if (headers['x-goog-upload-protocol'] === 'multipart') {
      const [metadata, content] = readParts(String(headers['content-type']), body);
      return this.storage.store(name, content, readMetadata(metadata));
    }

    const command = String(headers['x-goog-upload-command']);
    const id = command === 'start' ? randomUUID() : (url.searchParams.get('upload_id') ?? '');
    if (command === 'start') {
      this.#uploads.set(id, { name, metadata: readMetadata(body), pieces: [], size: 0 });
      const query = new URLSearchParams({ name, upload_id: id });
      response.setHeader('x-goog-upload-url', `${url.origin}${url.pathname}?${query}`);
    }
    const upload = this.#uploads.get(id);
    if (!upload) throw new Failure(404, 'No such upload');
    if (command.includes('upload')) addPiece(upload, Number(headers['x-goog-upload-offset']), body);
    if (command.includes('finalize')) {
      upload.file ??= this.storage.store(name, Buffer.concat(upload.pieces), upload.metadata);
      upload.pieces = [];
    }
    response.setHeader('x-goog-upload-status', upload.file ? 'final' : 'active');
    response.setHeader('x-goog-upload-size-received', upload.size);
    return upload.file;
  }
}

function addPiece(upload: Upload, offset: number, piece: Buffer): void {
  if (upload.file || offset !== upload.size) throw new Failure(400, `The next piece begins at ${upload.size}`);
  upload.pieces.push(piece);
  upload.size += piece.length;
}

/** The two parts of a body: what the client says about the file, and the file. */
function readParts(type: string, body: Buffer): [metadata: Buffer, content: Buffer] {
  const border = `\r\n--${type.split('boundary=')[1]}`;
  const metadata = body.indexOf('\r\n\r\n') + 4;
  const metadataEnd = body.indexOf(border, metadata);
  const content = body.indexOf('\r\n\r\n', metadataEnd) + 4;
  const contentEnd = body.lastIndexOf(`${border}--`);
  if (metadataEnd < metadata || contentEnd < content) throw new Failure(400, 'The body must have two parts');
  return [body.subarray(metadata, metadataEnd), body.subarray(content, contentEnd)];
}
