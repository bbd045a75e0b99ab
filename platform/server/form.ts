import { isRecord, isSafeName } from '../../src/pure/deep-merge';
import { own } from '../../src/pure/own';
import { Failure } from '../hosted/failure';
import { decode, type Exchange, json, jsonRecord } from '../hosted/http';

/** What a request sends along, however it was written. A value of a wrong type is refused where it is read. */
export class Form {
  constructor(readonly fields: Record<string, any> = {}) {}

  has(name: string): boolean {
    return own(this.fields, name) !== undefined;
  }

  /** A missing field is an empty text. */
  text(name: string): string {
    const value = own(this.fields, name) ?? '';
    if (typeof value === 'object') throw new Failure(400, `"${name}" must be a text`);
    return String(value);
  }

  /** A record, sent as nested fields or as JSON text. An empty one sends nothing. */
  record(name: string): Record<string, any> {
    const record = this.#nested(name) ?? {};
    if (!isRecord(record)) throw new Failure(400, `"${name}" must be a record`);
    return record;
  }

  /** The same for a list. */
  list(name: string): any[] {
    const list = this.#nested(name) ?? [];
    if (!Array.isArray(list)) throw new Failure(400, `"${name}" must be a list`);
    return list;
  }

  #nested(name: string): unknown {
    const value = own(this.fields, name);
    return typeof value === 'string' && value !== '' ? json(value) : value || undefined;
  }
}

/** The fields of the address and those of the body. Files have none. */
export function readForm({ request, url, body }: Exchange): Form {
  const type = request.headers['content-type'] ?? '';
  const text = /form-urlencoded|json|^text|^$/.test(type) ? body.toString() : '';
  const fields = text.startsWith('{') ? jsonRecord(text) : parseForm(text);
  // A page's address may hold anything: in its parameters a "%" that encodes nothing stays.
  return new Form({ ...parseForm(String(url.searchParams)), ...fields });
}

/** Deeper than any real form, and far from exhausting the stack. */
const MAX_DEPTH = 200;

type Node = Map<string, Node | string>;

/** Reads a URL-encoded form with names such as `a[b]`, `list[]` and `rows[0][x]`, at any depth. */
export function parseForm(text: string): Record<string, any> {
  const root: Node = new Map();
  for (const pair of text.replaceAll('+', ' ').split('&')) {
    if (!pair) continue;
    const [name, ...value] = pair.split('=');
    const keys = decode(name).replaceAll(']', '').split('[');
    if (keys.length > MAX_DEPTH) throw new Failure(400, 'The form is nested too deeply');
    if (keys.every(isSafeName)) put(root, keys, decode(value.join('=')));
  }
  return Object.fromEntries([...root].map(([key, value]) => [key, plain(value)]));
}

function put(root: Node, keys: string[], value: string): void {
  let node = root;
  for (const [depth, name] of keys.entries()) {
    const key = name === '' && depth > 0 ? String(node.size) : name;
    if (depth === keys.length - 1) {
      node.set(key, value);
      return;
    }
    const next = node.get(key);
    const child: Node = next instanceof Map ? next : new Map();
    node.set(key, child);
    node = child;
  }
}

/** A list and a record look alike in a form: what is numbered from 0 on is a list. */
function plain(node: Node | string): unknown {
  if (typeof node === 'string') return node;
  const isList = [...node.keys()].every((key, index) => key === String(index));
  return isList
    ? [...node.values()].map(plain)
    : Object.fromEntries([...node].map(([key, item]) => [key, plain(item)]));
}
