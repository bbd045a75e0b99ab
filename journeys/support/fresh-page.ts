import { IDBFactory } from 'fake-indexeddb';
import jquery from 'jquery';
import { vi } from 'vitest';

// Every test file starts like a browser that has just opened the web app: fresh modules, an empty page and store.
vi.resetModules();
document.head.replaceChildren();
document.body.replaceChildren();
localStorage.clear();
sessionStorage.clear();
Object.assign(globalThis, { $: jquery, jQuery: jquery, isDeviceApp: false, $ADDRESSES: { scheme: 'http:' } });
Object.assign(globalThis, { indexedDB: new IDBFactory(), CanvasRenderingContext2D: class {} });

// The window itself stays the same one, and scripts create their state only where it is missing.
const { defaults } = await import('../../src/state/defaults');
const page = globalThis as Record<string, any>;
for (const [name, make] of Object.entries(defaults)) page[name] = make();
for (const name of Object.keys(page)) if (name.startsWith('$KESTO')) delete page[name];

await import('../../src/files/basic');
await import('../../src/files/vars');
await import('../../src/files/options');
await import('../../src/files/modals');
await import('../../src/files/relhaven');
await import('../../src/files/login');
await import('../../src/files/content');
