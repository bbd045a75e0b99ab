import type { WebSocket } from 'ws';
import { demand, isAllowed } from './access';
import { type Change, childChanges, type Database } from './database';
import { Failure } from './failure';
import type { Query } from './query';
import { type Path, parsePath } from './tree';

/** A request of the client: its number, what it wants, and the details. */
interface Request {
  r: number;
  a: string;
  b: Body;
}
interface Body {
  /** Path. */
  p?: string;
  /** Data. */
  d?: unknown;
  q?: Query;
  /** Tells several queries at one path apart. */
  t?: number;
  cred?: string;
}

interface Listening {
  path: Path;
  query?: Query;
  stop(): void;
}

/** The connection of one client to the database. */
export class Session {
  #uid: string | undefined;
  readonly #listening = new Map<string, Listening>();

  constructor(
    readonly socket: WebSocket,
    host: string,
    readonly database: Database,
    readonly holderOf: (idToken: string) => string | undefined,
  ) {
    socket.on('message', joinParts(this.#receive));
    socket.on('error', () => socket.terminate());
    socket.on('close', () => {
      for (const { stop } of this.#listening.values()) stop();
    });
    this.#send('c', { t: 'h', d: { ts: Date.now(), v: '5', h: host, s: crypto.randomUUID() } });
  }

  readonly #receive = (text: string): void => {
    let message: any;
    try {
      message = JSON.parse(text);
    } catch {}
    if (message?.t === 'd' && message.d) this.#answer(message.d);
    else if (message?.t === 'c' && message.d?.t === 'p') this.#send('c', { t: 'o', d: null });
    else this.socket.close(1008, 'Not a message of the database protocol');
  };

  #answer({ r, a, b }: Request): void {
    try {
      if (!Object.hasOwn(this.#actions, a)) throw new Failure(400, `Unknown action "${a}"`);
      const d = this.#actions[a](b ?? {});
      this.#send('d', { r, b: { s: 'ok', d: d === undefined ? {} : d } });
    } catch (error) {
      if (!(error instanceof Failure)) console.error(error);
      const s = error instanceof Failure ? error.code : 'internal_error';
      this.#send('d', { r, b: { s, d: (error as Error).message } });
    }
  }

  readonly #actions: Record<string, (body: Body) => unknown> = {
    /** Listen. */
    q: ({ p, q, t }) => {
      const path = parsePath(p);
      demand('read', [path], this.#uid, this.database);
      this.#stopListening(p, t);
      const tell = (d: unknown) => this.#send('d', { a: 'd', b: { p, d, t } });
      this.#listening.set(listeningId(p, t), { path, query: q, stop: this.database.listen(path, q ?? null, tell) });
    },
    n: ({ p, t }) => this.#stopListening(p, t),
    /** Read once. */
    g: ({ p, q }) => {
      const path = parsePath(p);
      demand('read', [path], this.#uid, this.database);
      return this.database.read(path, q);
    },
    /** Set. */
    p: ({ p, d }) => this.#write([{ path: parsePath(p), value: d }]),
    /** Update: the members of the data are paths below the given one. */
    m: ({ p, d }) => this.#write(childChanges(parsePath(p), Object(d))),
    auth: ({ cred }) => {
      const uid = this.holderOf(String(cred));
      if (!uid) throw new Failure(401, 'The ID token is invalid or has expired', 'invalid_token');
      this.#signIn(uid);
      return { auth: { uid } };
    },
    unauth: () => this.#signIn(undefined),
    /** Statistics of the client, and its proof to be the real app. */
    s: () => {},
    appcheck: () => {},
  };

  #write(changes: Change[]): void {
    const paths = changes.map(({ path }) => path);
    demand('write', paths, this.#uid, this.database);
    this.database.write(changes);
  }

  /** Ends all listeners that the new identity has no right to. */
  #signIn(uid: string | undefined): void {
    this.#uid = uid;
    for (const [id, { path, query, stop }] of this.#listening) {
      if (isAllowed('read', path, uid, this.database)) continue;
      stop();
      this.#listening.delete(id);
      this.#send('d', { a: 'c', b: { p: `/${path.join('/')}`, q: query && [query] } });
    }
  }

  #stopListening(path?: string, tag?: number): void {
    const id = listeningId(path, tag);
    this.#listening.get(id)?.stop();
    this.#listening.delete(id);
  }

  #send(t: 'c' | 'd', d: unknown): void {
    this.socket.send(JSON.stringify({ t, d }));
  }
}

const listeningId = (path?: string, tag?: number): string => `${tag ?? ''}:${path}`;

/** 64 MB, as long as any other request may be. */
const MAX_PARTS = 4096;

/** The client sends a long text in parts, after a message with their number; a lone 0 only keeps the line open. */
function joinParts(receive: (text: string) => void): (data: unknown) => void {
  let missing = 0;
  let parts: string[] = [];
  return (data) => {
    const text = String(data);
    if (missing) {
      parts.push(text);
      if (--missing) return;
      receive(parts.join(''));
      parts = [];
    } else if (/^\d+$/.test(text) && Number(text) <= MAX_PARTS) missing = Number(text);
    else receive(text);
  };
}
