/*
 * Tests the service at its edges, mostly without the official client: plain requests, raw socket
 * messages, oversized bodies and lost connections. Each test starts its own service, and small
 * helpers reduce an exchange to a status, some headers or a list of answers, so that one
 * expectation can compare the whole outcome. Only the last test uses the official client, since it
 * is about how that client recovers.
 */
import { onValue, ref } from 'firebase/database';
import { expect, onTestFinished, test } from 'vitest';
import { WebSocket } from 'ws';
import { connectClient, startService } from '../../journeys/support/hosted-client';

/**
 * Host names of the real services are the first part of the path here, as every request goes to
 * localhost.
 */
const ACCOUNTS = 'identitytoolkit.googleapis.com/v1/accounts';
const FILES = 'v0/b/demo-local.firebasestorage.app/o';

test('plain requests read and write the database: all of it for the administrator, else by the access rules', async () => {
  const service = await startService();
  const ask = async (method: string, path: string, value?: unknown, headers = {}) => {
    // Without a value no body is sent at all, because fetch rejects a GET that has one.
    const body = value === undefined ? undefined : JSON.stringify(value);
    const reply = await fetch(`http://localhost:${service.port}/${path}.json`, { method, body, headers });
    return [reply.status, await reply.json()];
  };
  const owner = { authorization: 'Bearer owner' };
  expect(await ask('PUT', 'hotel_data/a%20b', { rows: { 0: 'x', 2: 'z' } }, owner)).toEqual([200, expect.anything()]);
  // Keys of a PATCH are paths, so this adds a note beside the rows instead of replacing them, and
  // the answer repeats what was sent.
  expect(await ask('PATCH', 'hotel_data', { 'a b/note': 1 }, owner)).toEqual([200, { 'a b/note': 1 }]);
  // Keys 0 and 2 come back as a list, and its empty slot 1 turns into null in JSON.
  expect(await ask('GET', 'hotel_data')).toEqual([200, { 'a b': { rows: ['x', null, 'z'], note: 1 } }]);
  expect(await ask('DELETE', 'hotel_data')).toEqual([401, expect.anything()]);
  expect(await ask('DELETE', 'hotel_data', undefined, owner)).toEqual([200, null]);
  expect(await ask('GET', '')).toEqual([401, expect.anything()]);
  // Nothing remains after the deletion, so the root itself is null.
  expect(await ask('GET', '', undefined, owner)).toEqual([200, null]);
});

// Each row breaks one thing: no route without ".json", JSON that ends early, a dot in a key,
// nesting 9999 deep, a lone "%" that cannot be decoded, a list where a record is due. "toString"
// is a name that every object inherits, and it must still count as unknown.
test.each([
  ['GET', 'nowhere', '', 404],
  ['PUT', 'testdata/a/b/c.json', '{', 400],
  ['PUT', 'testdata/a/b/c.json', '{"a.b":1}', 400],
  ['PUT', 'testdata/a/b/c.json', `${'{"a":'.repeat(9999)}1${'}'.repeat(9999)}`, 400],
  ['PUT', 'testdata/%/b/c.json', '1', 400],
  ['POST', `${ACCOUNTS}:signUp`, '[]', 400],
  ['POST', `${ACCOUNTS}:signUp`, '{"email":{},"password":7}', 400],
  ['POST', `${ACCOUNTS}:toString`, '{}', 404],
  ['POST', 'securetoken.googleapis.com/v1/token', 'refresh_token=x', 400],
  ['POST', FILES, 'x', 400],
  ['POST', `${FILES}?name=x`, 'x', 404],
  ['GET', `${FILES}/none`, '', 404],
  ['GET', 'v0/b/another/o/none', '', 404],
])('%s /%s with a broken request is refused', async (method, path, body, status) => {
  const { port } = await startService();
  // An empty text would count as a body too, and fetch would reject the GET rows before sending
  // them.
  const reply = await fetch(`http://localhost:${port}/${path}`, { method, body: body || undefined });
  expect(reply.status).toBe(status);
  expect((await reply.json()).error.message).not.toBe('');
});

test('pages of the local apps may ask from another origin, others may not', async () => {
  const { port } = await startService();
  const allowed = async (origin: string) => {
    const headers = { origin, 'access-control-request-headers': 'x-any' };
    const reply = await fetch(`http://localhost:${port}/any`, { method: 'OPTIONS', headers });
    // Both origins get the same 204, even for a path without a route, since OPTIONS is answered
    // before routing. Only the headers tell them apart.
    expect(reply.status).toBe(204);
    return ['origin', 'headers'].map((name) => reply.headers.get(`access-control-allow-${name}`));
  };
  expect(await allowed('http://demo.localhost:8100')).toEqual(['http://demo.localhost:8100', 'x-any']);
  // This origin starts like a permitted one but goes on after "localhost", so the pattern must
  // match to the end.
  expect(await allowed('http://demo.localhost.example.com')).toEqual([null, null]);
});

test('a body that is too large is refused, not kept', async () => {
  const { port } = await startService();
  // One megabyte above the limit of 64. The bytes are not JSON either, so a 413 instead of a 400
  // shows that the size is checked first.
  const body = Buffer.alloc(65 * 1024 * 1024);
  const reply = await fetch(`http://localhost:${port}/testdata/a/b/c.json`, { method: 'PUT', body });
  expect(reply.status).toBe(413);
});

test('broken messages get a refusal or end their own connection only', async () => {
  const service = await startService();
  /** Sends the messages and returns how each was answered, or "closed". */
  const converse = (...messages: string[]) =>
    new Promise((resolve) => {
      const socket = new WebSocket(`ws://localhost:${service.port}/.ws?v=5`);
      const answers: string[] = [];
      socket.on('open', () => messages.forEach((message) => void socket.send(message)));
      socket.on('close', () => resolve('closed'));
      socket.on('message', (data) => {
        const { t, d } = JSON.parse(String(data));
        // Messages of other types are skipped. Pushing returns the new count, so the promise
        // resolves once there are as many answers as messages.
        if (t === 'd' && answers.push(d.b.s) === messages.length) resolve(answers);
      });
      onTestFinished(() => socket.terminate());
    });
  // All requests share the number 1, so answers are matched by order. An undefined body is dropped
  // from the JSON.
  const ask = (a: string, b?: unknown) => JSON.stringify({ t: 'd', d: { r: 1, a, b } });
  const p = '/testdata/a/b/c';
  // The final "ok" shows that the connection still works after six refusals in a row.
  expect(
    await converse(
      ask('constructor'),
      ask('p'),
      ask('p', { p: '/testdata/a/b/c.d', d: 1 }),
      ask('p', { p, d: { '.sv': 'other' } }),
      ask('q', { p, t: 1, q: { l: -1 } }),
      ask('auth', { cred: 'x' }),
      ask('g', { p }),
    ),
  ).toEqual([...Array(5).fill('invalid_request'), 'invalid_token', 'ok']);
  // Each conversation has its own connection, so the second one also proves that the service
  // outlived the end of the first.
  expect(await converse('hello')).toBe('closed');
  expect(await converse('99999999999')).toBe('closed');
});

test('while it is down nobody is connected, then clients come back by themselves', async () => {
  const service = await startService();
  const { database } = connectClient(service);
  const seen: unknown[] = [];
  onValue(ref(database, 'hotel_sync/demo'), (snapshot) => seen.push(snapshot.val()));
  await expect.poll(() => seen).toEqual([null]);
  service.setDown(true);
  await expect(fetch(`http://localhost:${service.port}/hotel_sync.json`)).rejects.toThrow();
  // Written while the client is away, this reaches it only through the fresh listen after it
  // reconnects.
  service.database.write('hotel_sync/demo', 2);
  service.setDown(false);
  // The client pauses before it tries again, so this poll gets more time than usual. The old null
  // must not be told twice.
  await expect.poll(() => seen, { timeout: 5000 }).toEqual([null, 2]);
});
