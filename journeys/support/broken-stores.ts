import type { Page } from 'playwright-core';

/** Fills both plain stores, save for so many letters. */
function fill(room: number): void {
  for (const store of [localStorage, sessionStorage]) {
    if (store.room !== undefined) continue;
    store.room = 'x'.repeat(room);
    for (let length = 2 ** 22; length >= 1; length /= 2)
      try {
        store.setItem(`f${length}`, 'x'.repeat(length));
      } catch {}
    store.room = '';
  }
}

/** As a browser does whose owner has forbidden cookies. */
function block(): void {
  const refusal = () => new DOMException('Access is denied.', 'SecurityError');
  const refuse = () => {
    throw refusal();
  };
  for (const name of ['localStorage', 'sessionStorage']) Object.defineProperty(window, name, { get: refuse });
  IDBFactory.prototype.open = refuse;
  LockManager.prototype.request = () => Promise.reject(refusal());
}

function hang(): void {
  IDBFactory.prototype.open = () => new EventTarget() as IDBOpenDBRequest;
}

function refuseDatabases(): void {
  IDBFactory.prototype.open = () => {
    throw new DOMException('Internal error.', 'UnknownError');
  };
}

/** What can be wrong with a browser's stores, from the page's first line on. */
export const TROUBLES = {
  'the database hangs': (page: Page) => page.addInitScript(hang),
  'the database throws': (page: Page) => page.addInitScript(refuseDatabases),
  'all stores are blocked': (page: Page) => page.addInitScript(block),
  'the plain stores are full': (page: Page) => page.addInitScript(fill, 0),
  'the plain stores fill up at the start': (page: Page) => page.addInitScript(fill, 70),
};
