import { randomUUID } from 'node:crypto';

export const BUCKET = 'demo-local.firebasestorage.app';

export interface StoredObject {
  content: Buffer;
  /** What the uploader says about it: `contentType`, `cacheControl`, ... */
  metadata: Metadata;
  timeCreated: string;
  updated: string;
  downloadTokens: string;
}

export interface Metadata {
  contentType?: string;
  cacheControl?: string;
  [name: string]: unknown;
}

/** One transparent pixel, by which the app tests its connection. */
const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
  'base64',
);

/** The stored files by name; a name may hold slashes. */
export class Storage {
  readonly #objects = new Map<string, StoredObject>();

  constructor(readonly origin: string) {
    this.clear();
  }

  /** Stores a file and returns its download address. */
  put(name: string, content: Buffer, type: string): string {
    const { downloadTokens } = this.store(name, content, { contentType: type });
    return `${this.origin}/v0/b/${BUCKET}/o/${encodeURIComponent(name)}?alt=media&token=${downloadTokens}`;
  }

  store(name: string, content: Buffer, metadata: Metadata): StoredObject {
    const now = new Date().toISOString();
    const stored = { content, metadata, timeCreated: now, updated: now, downloadTokens: randomUUID() };
    this.#objects.set(name, stored);
    return stored;
  }

  has(name: string): boolean {
    return this.#objects.has(name);
  }

  get(name: string): StoredObject | undefined {
    return this.#objects.get(name);
  }

  delete(name: string): boolean {
    return this.#objects.delete(name);
  }

  names(): string[] {
    return [...this.#objects.keys()].sort();
  }

  clear(): void {
    this.#objects.clear();
    this.put('public/pixel.png', PIXEL, 'image/png');
  }
}
