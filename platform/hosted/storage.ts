import { randomUUID } from 'node:crypto';
import { Failure } from './failure';
import { jsonRecord } from './http';

export const BUCKET = 'demo-local.firebasestorage.app';
/** Address of the bucket. A file stands behind it, with its slashes encoded. */
export const FILES = `/v0/b/${BUCKET}/o`;

export interface StoredFile {
  name: string;
  content: Buffer;
  metadata: Metadata;
  /** Part of its download address. */
  downloadTokens: string;
  created: Date;
  updated: Date;
}

/** What the uploader says about a file: these, and others that are only kept. */
export interface Metadata {
  contentType?: string | null;
  cacheControl?: string | null;
}

/** One transparent pixel, by which the app tests its connection. */
const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAAC0lEQVR42mNgAAIAAAUAAen63NgAAAAASUVORK5CYII=',
  'base64',
);

/** The stored files by name; a name may hold slashes. */
export class Storage {
  readonly #files = new Map<string, StoredFile>();

  constructor(readonly origin: string) {
    this.clear();
  }

  /** Stores a file and returns its download address. */
  put(name: string, content: Buffer, type: string): string {
    const { downloadTokens } = this.store(name, content, { contentType: type });
    return `${this.origin}${FILES}/${encodeURIComponent(name)}?alt=media&token=${downloadTokens}`;
  }

  store(name: string, content: Buffer, metadata: Metadata): StoredFile {
    const now = new Date();
    const file = { name, content, metadata, downloadTokens: randomUUID(), created: now, updated: now };
    this.#files.set(name, file);
    return file;
  }

  has(name: string): boolean {
    return this.#files.has(name);
  }

  get(name: string): StoredFile | undefined {
    return this.#files.get(name);
  }

  delete(name: string): void {
    this.#files.delete(name);
  }

  names(): string[] {
    return [...this.#files.keys()].sort();
  }

  /** Only the pixel is there from the start. */
  clear(): void {
    this.#files.clear();
    this.put('public/pixel.png', PIXEL, 'image/png');
  }
}

export function readMetadata(body: Buffer): Metadata {
  const metadata: Metadata = jsonRecord(body);
  for (const value of [metadata.contentType, metadata.cacheControl])
    if (!/^[\x20-\x7e]*$/.test(value ?? '')) throw new Failure(400, `"${value}" can't be sent as a header`);
  return metadata;
}
