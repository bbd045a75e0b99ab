import { styleLink } from '../../pure/checked-file';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';

interface ImportOptions {
  /** Base path of the files; `folder` serves when there is none. */
  namespace?: string;
  folder?: string;
  version?: string;
  /** False leaves the page loader alone. */
  loader?: boolean;
  /** Even a developer's page then loads each file only once. */
  once?: boolean;
}

/** Code that a feature brings to the page when it is first used. */
export const fileImport = {
  /** The files that are under way, by address: whoever else needs one waits for the same arrival. */
  importing: {} as Record<string, Promise<void> | undefined>,

  /** Offers a function to whoever imports its name. It gets the importer's callback, and must call it when it is done. */
  export(name: string, fn: (done?: () => void) => void): void {
    globalThis.$KESTO_EXPORTED ??= {};
    globalThis.$KESTO_EXPORTED[name] = (done) => fn(done);
  },

  /**
   * Adds scripts and style sheets to the page, each once, and calls `done` when they are there. It is also called when
   * a file could not be loaded, so callers test for what they need. Given a name, the function exported under it runs.
   */
  import(how: ImportOptions | string | Unset, files?: string[] | Unset, done?: (() => void) | Unset): void {
    const exported = typeof how === 'string' && own(globalThis.$KESTO_EXPORTED, how);
    if (exported) {
      exported(done || undefined);
      return;
    }
    const wishes = (typeof how === 'object' && how) || {};
    const base = wishes.namespace || wishes.folder || '/platform/';
    const version = wishes.version || options.version;
    const reload = !!globalThis.DEV && !wishes.once;
    const missing = (files || [])
      .filter(isImportable)
      .map((file) => `${base}${file}?${version}`)
      .filter((address) => reload || address in fileImport.importing || !elementsOf(address).length);
    if (!missing.length) {
      if (done) done();
      return;
    }
    if (wishes.loader !== false) loader.start();
    Promise.all(missing.map((address) => load(address, version))).then(() => {
      if (wishes.loader !== false) loader.stop();
      if (done) done();
    });
  },
};

function isImportable(file: string): boolean {
  const type = file.split('.').pop();
  const isKnown = type === 'css' || type === 'js';
  if (!isKnown) console.warn(`Missing File-Type ${type} in import!`);
  return isKnown;
}

const elementsOf = (address: string): Element[] =>
  [...document.querySelectorAll('link, script')].filter(
    (element) => (element.getAttribute('href') ?? element.getAttribute('src')) === address,
  );

function load(address: string, version: string): Promise<void> {
  const { importing } = fileImport;
  if (importing[address]) console.warn('pending importing...');
  importing[address] ??= attach(address, version)
    .catch((error) => console.warn(`${address} could not be imported.`, error))
    .finally(() => delete importing[address]);
  return importing[address];
}

async function attach(address: string, version: string): Promise<void> {
  const [file] = address.split('?');
  const isStyle = file.endsWith('.css');
  const digest = await expectedDigest(file, version);
  if (!digest) throw new Error('No digest is published for it.');
  const element: HTMLElement = isStyle ? styleLink(address, digest) : script(address, digest);
  for (const old of elementsOf(address)) {
    console.warn(`DEV Mode: ${address} was already loaded - Reloading!`);
    old.remove();
  }
  return new Promise((loaded, failed) => {
    element.onload = () => loaded();
    // A failed element would pass for a loaded file the next time.
    element.onerror = (event) => {
      element.remove();
      failed(event);
    };
    (isStyle ? document.head : document.body).append(element);
  });
}

/** The browser itself compares the content with the digest, and runs nothing that differs. */
function script(address: string, integrity: string): HTMLElement {
  const element = document.createElement('script');
  element.integrity = integrity;
  element.crossOrigin = 'anonymous';
  element.src = address;
  return element;
}
