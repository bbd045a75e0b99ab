/*
 * Drives the Firebase client in a real Chromium against a started service, to check what depends
 * on a browser: live connections, a sign-in that outlasts a reload, uploads with progress and
 * redirects to a provider. The client is bundled once for all tests and served by a small web
 * server that each test starts. Pages come from separate browser contexts, and the tests run code
 * in them and compare what it returns.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { build } from 'esbuild';
import { type Browser, chromium, type Page } from 'playwright-core';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { findChromium } from '../../build/install.js';
import { CONFIG, startService } from '../../journeys/support/hosted-client';

/** The client as the app uses it, connected to the service whose port the page names. */
const SCRIPT = `
  import firebase from 'firebase/compat/app';
  import 'firebase/compat/auth';
  import 'firebase/compat/database';
  import 'firebase/compat/storage';
  window.firebase = firebase;
  firebase.initializeApp(${JSON.stringify(CONFIG)});
  firebase.database().useEmulator('localhost', PORT);
  firebase.auth().useEmulator('http://localhost:' + PORT, { disableWarnings: true });
  firebase.storage().useEmulator('localhost', PORT);
`;

/**
 * These names exist in the page, not here. The declarations give types to the callbacks of
 * evaluate, which run over there.
 */
declare const firebase: typeof import('firebase/compat/app').default;
declare let seen: unknown[];
let browser: Browser;
let script: string;

beforeAll(async () => {
  // The bundle stays in memory, and resolveDir lets the imports of a script without a file be
  // found from the working directory.
  const options = { stdin: { contents: SCRIPT, resolveDir: '.' }, bundle: true, write: false } as const;
  [
    browser,
    {
      outputFiles: [{ text: script }],
    },
  ] = await Promise.all([chromium.launch({ executablePath: findChromium() }), build(options)]);
});
afterAll(() => browser.close());

/** A service, and pages of an app that uses it. */
async function startApp() {
  const service = await startService();
  // PORT must be set before client.js runs, which reads it at once. The empty icon spares the
  // server a request.
  const markup = `<!doctype html><link rel="icon" href="data:,"><body>
    <script>PORT = ${service.port}</script>
    <script src="http://localhost:${service.port}/gapi.js"></script>
    <script src="client.js"></script>`;
  const server = createServer(({ url }, response) => {
    // Any other path gets the page, so a return from a redirect finds it whatever its URL looks
    // like.
    const isScript = url === '/client.js';
    response.setHeader('content-type', isScript ? 'text/javascript' : 'text/html');
    response.end(isScript ? script : markup);
  });
  // Port 0 lets the system choose a free one, so the address can be put together only after this.
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  // A plain close would wait for connections that the browser keeps open.
  onTestFinished(() => void server.close().closeAllConnections());
  const address = `http://demo.localhost:${(server.address() as AddressInfo).port}/`;
  const open = async (): Promise<Page> => {
    // A context has its own storage, so two pages don't share a sign-in, while a reload of one
    // page keeps it.
    const context = await browser.newContext();
    onTestFinished(() => context.close());
    const page = await context.newPage();
    await page.goto(address);
    return page;
  };
  return { service, open };
}

test('two browsers share live data, over a reload too', async () => {
  const { open } = await startApp();
  const [writer, reader] = await Promise.all([open(), open()]);
  await reader.reload();
  await reader.evaluate(() => {
    seen = [];
    firebase
      .database()
      .ref('testdata/a/b/c')
      .on('value', (snapshot) => seen.push(snapshot.val()));
  });
  // The listener must have its first value before the writing starts, or null might never be seen.
  await expect.poll(() => reader.evaluate(() => seen)).toEqual([null]);
  // 20,000 characters but 40,000 bytes in UTF-8, so a mix-up of the two lengths would show. It is
  // also long enough for the client to split the message into several frames.
  const note = 'é'.repeat(20_000);
  await writer.evaluate(async (note) => {
    const place = firebase.database().ref('testdata/a/b/c');
    await place.set({ size: 1 });
    await place.update({ size: 2, note });
  }, note);
  // The update arrives as one change, with both keys together.
  await expect.poll(() => reader.evaluate(() => seen)).toEqual([null, { size: 1 }, { size: 2, note }]);
});

test('a customer registers, stays signed in after a reload, and uploads with progress', async () => {
  const { open } = await startApp();
  const page = await open();
  await page.evaluate(() => firebase.auth().createUserWithEmailAndPassword('mira@example.com', 'harbour'));
  await page.reload();
  const result = await page.evaluate(async () => {
    // After a reload the client restores its user with a delay. The first call of this listener
    // waits for that, while currentUser could still be null.
    const user = await new Promise<any>((resolve) => firebase.auth().onAuthStateChanged(resolve));
    // Only the owner may write here, so this also proves that the database connection knows the
    // restored customer.
    await firebase.database().ref(`user_data/profiles/${user.uid}/data`).set({ city: 'Basel' });
    const file = firebase.storage().ref('uploads/plan-Z-plan.txt');
    const progress: number[] = [];
    const task = file.put(new Blob(['x'.repeat(600_000)]));
    task.on('state_changed', ({ bytesTransferred }) => progress.push(bytesTransferred));
    await task;
    const text = await (await fetch(await file.getDownloadURL())).text();
    await file.delete();
    // The filter drops the start and the end. What remains must include 262,144, the 256 KiB of
    // the first chunk, while other steps in between may vary.
    return { email: user.email, size: text.length, progress: progress.filter((size) => size > 0 && size < 600_000) };
  });
  expect(result).toEqual({ email: 'mira@example.com', size: 600_000, progress: expect.arrayContaining([262_144]) });
});

test('a redirect sign-in leaves for the page of the provider and comes back with the customer', async () => {
  const page = await (await startApp()).open();
  const result = () =>
    page.evaluate(async () => {
      const { user, additionalUserInfo } = await firebase.auth().getRedirectResult();
      // The result has to cross from the page to the test, so it is cut down to plain values.
      // Without a user it is null.
      return user && [user.email, user.displayName, additionalUserInfo?.providerId];
    });
  expect(await result()).toBe(null);
  // The promise is dropped by void, since the page is left before evaluate could wait for it.
  const leave = () =>
    page.evaluate(() => void firebase.auth().signInWithRedirect(new firebase.auth.TwitterAuthProvider()));
  await leave();
  // Coming back without signing in must leave no customer and no error behind.
  await page.getByRole('link', { name: 'Back' }).click();
  await page.waitForURL(/demo\.localhost/);
  expect(await result()).toBe(null);
  await leave();
  await page.getByLabel('Name').fill('Mira');
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.waitForURL(/demo\.localhost/);
  // The test filled in just the name, so the address is the one that the page of the provider
  // proposes.
  expect(await result()).toEqual(['alex@example.com', 'Mira', 'twitter.com']);
});
