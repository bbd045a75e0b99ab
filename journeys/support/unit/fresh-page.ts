import { IDBFactory } from 'fake-indexeddb';
import jquery from 'jquery';
import { afterAll, vi } from 'vitest';

// Every test file starts like a browser that has just opened the web app: fresh modules, the plain address, an empty page and store.
vi.resetModules();
vi.unstubAllGlobals();
const page: Record<string, any> = globalThis;
page.namesAtFirst ??= new Set([...Object.keys(page), 'namesAtFirst']);
for (const name of Object.keys(page)) if (!page.namesAtFirst.has(name)) delete page[name];
document.head.replaceChildren();
document.body.replaceChildren();
for (const element of [document.documentElement, document.body]) {
  for (const { name } of [...element.attributes]) element.removeAttribute(name);
  element.scrollTop = 0;
}
history.replaceState(null, '', '/');
Object.assign(window, { innerWidth: 1024, innerHeight: 768 });
localStorage.clear();
sessionStorage.clear();
Object.assign(globalThis, { $: jquery, jQuery: jquery, isDeviceApp: false, $ADDRESSES: { scheme: 'http:' } });
Object.assign(globalThis, { indexedDB: new IDBFactory(), CanvasRenderingContext2D: class {} });
// Nothing has a size here, so none changes, and none comes into view.
page.ResizeObserver = class {
  observe() {}
  disconnect() {}
};
page.IntersectionObserver = page.ResizeObserver;

// The timers of a page end with it, and so do the answers of its database, or they would act on the page of the next file.
for (const kind of ['Interval', 'Timeout', 'Immediate']) {
  const [start, stop] = [page[`set${kind}`].real ?? page[`set${kind}`], page[`clear${kind}`]];
  const timers: unknown[] = [];
  page[`set${kind}`] = (...args: unknown[]) => {
    const timer = start(...args);
    timers.push(timer);
    return timer;
  };
  afterAll(() => {
    vi.useRealTimers(); // left to the next file, that would take the real ones away
    page[`set${kind}`] = Object.assign(() => {}, { real: start }); // an answer may still come between two files
    for (const timer of timers) stop(timer);
  });
}

// So do its observers.
const Observer = MutationObserver;
const observers: MutationObserver[] = [];
page.MutationObserver = class extends Observer {
  observe(target: Node, options: MutationObserverInit) {
    observers.push(this);
    super.observe(target, options);
  }
};
afterAll(() => {
  page.MutationObserver = Observer;
  for (const observer of observers) observer.disconnect();
});

// And so do its listeners: they would answer the Back and the keys of the next file.
for (const place of [window, document, document.documentElement, document.body] as Document[]) {
  const listen = place.addEventListener;
  const listeners: Parameters<typeof listen>[] = [];
  place.addEventListener = (...given: Parameters<typeof listen>) => {
    listeners.push(given);
    listen.apply(place, given);
  };
  afterAll(() => {
    place.addEventListener = listen;
    jquery(place).off(); // it would take its listeners for still there
    for (const given of listeners) place.removeEventListener(...given);
  });
}

await import('../../../src/files/basic');
await import('../../../src/files/vars');
await import('../../../src/files/options');
await import('../../../src/files/modals');
await import('../../../src/files/relhaven');
await import('../../../src/files/login');
await import('../../../src/files/content');
page.$DEFERRED = {};
for (const name of Object.keys(__DEFERRED__)) {
  const content = await import(`../../../src/files/deferred/${name}.ts`);
  page.$DEFERRED[name] = () => content;
}
