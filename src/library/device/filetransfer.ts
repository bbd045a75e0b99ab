import { HOSTS } from '../../pure/deployment';
import { endingOf } from '../../pure/file-ending';
import { hashCode } from '../../pure/hash-code';
import { parseJson } from '../../pure/json';
import type { Unset } from '../../pure/nothing';
import { now } from '../../pure/now';

type Store = 'temp' | 'persistent';
type Failed = (error?: any) => void;
/** Where a file can be read: an address for the web view, then what the device itself uses. */
type Found = (url: string, ...native: any[]) => void;

const QUOTA = { temp: 50 * 1024 * 1024, persistent: 200 * 1024 * 1024 };
const REGISTRY = 'localUser.temp_downloads';
const THREE_WEEKS = 21 * 24 * 60 * 60;

/** The files that the installed app keeps on the device. In a browser there is no such store. */
export const filetransfer = {
  temp: {
    /** Hands over the file system, or nothing in a browser. */
    call(callback: (system?: any) => void, failed?: Failed): void {
      openStore('temp', callback, failed);
    },

    /** The register of downloads that `clean` looks after. */
    get(): Record<string, { fp: string; lp: string; pt: Store; ts: number }> {
      return parseJson(vrel.cookie.get(REGISTRY));
    },

    downloaded(fileId: string, path: string, link: string): void {
      const registry = filetransfer.temp.get();
      registry[fileId] = { fp: path, lp: link, pt: 'persistent', ts: now() };
      vrel.cookie.set(REGISTRY, JSON.stringify(registry));
    },

    clean(): void {
      const registry = filetransfer.temp.get();
      for (const [fileId, { fp, pt, ts }] of Object.entries(registry)) {
        if (now() - ts <= THREE_WEEKS) continue;
        filetransfer.actions.remove(fp, pt);
        delete registry[fileId];
      }
      vrel.cookie.set(REGISTRY, JSON.stringify(registry));
    },
  },

  persistent: {
    call(callback: (system?: any) => void, failed?: Failed): void {
      openStore('persistent', callback, failed);
    },
  },

  actions: {
    /** The name under which a link's file is kept. The query counts, so each version has a file of its own. */
    prepare_filename(file: string): string {
      return `${hashCode(file)}.${endingOf(file)}`;
    },

    download(
      link: string,
      name: string,
      store: Store,
      success: Found,
      failure?: Failed | Unset,
      progress?: ((percent: number) => void) | Unset,
      keepName = false,
    ): void {
      const failed: Failed = (error) => {
        // Only its code: the error names the link, and links carry tokens.
        vrel.log('download failed:', error?.code);
        if (failure) failure(error);
      };
      const save = (entry: any): void => {
        // An empty file left behind would be taken for the download the next time.
        const drop: Failed = (error) => {
          const dropped = (): void => failed(error);
          entry.remove(dropped, dropped);
        };
        vrel.try(() => {
          const transfer = new FileTransfer();
          transfer.onprogress = ({ loaded, total }) => {
            if (progress) progress(Math.floor((loaded / total) * 100));
          };
          const saved = (file: any): void => success(viewUrl(file), file.toURL(), file, entry);
          transfer.download(preparedLink(link), entry.toURL(), saved, drop);
        }, drop);
      };
      const fileName = keepName ? name : filetransfer.actions.prepare_filename(name);
      openStore(store, (system) => system.root.getFile(fileName, { create: true }, save, failed), failed);
    },

    fileExists(file: string, store: Store, success: Found, failure: Failed, keepName = false): void {
      const fileName = keepName ? file : filetransfer.actions.prepare_filename(file);
      const missing = (): void => failure();
      const found = (entry: any): void => success(viewUrl(entry), entry);
      openStore(store, (system) => system.root.getFile(fileName, { create: false }, found, missing), missing);
    },

    /** Calls back in every case: removed, not removable, not there. */
    remove(file: string, store: Store, callback?: (() => void) | Unset): void {
      const done = (): void => {
        if (callback) callback();
      };
      const removed = (): void => {
        vrel.log('File removed.');
        done();
      };
      const failed: Failed = (error) => {
        vrel.log('trying to remove file failed!', error);
        done();
      };
      filetransfer.actions.fileExists(file, store, (_url, entry) => entry.remove(removed, failed), done);
    },
  },
};

function openStore(store: Store, opened: (system?: any) => void, failed?: Failed): void {
  if (!globalThis.isDeviceApp) {
    opened();
    return;
  }
  const kind = store === 'temp' ? window.TEMPORARY : window.PERSISTENT;
  const ready = (system: any): void => {
    vrel.log(`file system open: ${system.name} fs.root:${system.root}`);
    opened(system);
  };
  const refused: Failed = (error) => {
    vrel.log(`file system refused: ${store}`, error);
    failed?.(error);
  };
  // Not every shell has files.
  vrel.try(() => window.requestFileSystem(kind, QUOTA[store], ready, refused), refused);
}

/** Cloud storage and the platform's own web sites hand out links that are encoded already. */
function preparedLink(link: string): string {
  const isReady = ['firebase', HOSTS.mainWeb, HOSTS.station].some((part) => link.includes(part));
  return isReady ? link : encodeURI(link);
}

/** Some shells let their web view read local files only under an address of their own. */
function viewUrl(entry: any): string {
  const url = entry.toURL();
  return window.WkWebView?.convertFilePath?.(url) ?? url;
}
