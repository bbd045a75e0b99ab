import { onTestFinished } from 'vitest';
import type { FileOpener } from '../../../src/types/shell';

/** The shell of the installed app in small: the device's files by name, and what its network delivers by address. */
export function fakeShell() {
  const shell = {
    files: {} as Record<string, string>,
    network: {} as Record<string, string>,
    downloads: [] as string[],
    isFull: false,
    /** What was handed to other apps, each as its address and its type. The device has apps only for PDF files. */
    opened: [] as string[][],
  };
  const { files, downloads } = shell;

  const entry = (name: string) => ({
    name,
    toURL: () => `file:///${name}`,
    file: (described: (file: object) => void) => described({ type: name.endsWith('.pdf') ? 'application/pdf' : null }),
    remove(done: () => void) {
      delete files[name];
      done();
    },
  });
  type Entry = ReturnType<typeof entry>;

  class FileTransfer {
    onprogress = (_event: { loaded: number; total: number }) => {};
    download(link: string, target: string, saved: (file: Entry) => void, failed: (error: unknown) => void) {
      downloads.push(link);
      const content = shell.network[link.split('?')[0]];
      if (content === undefined || shell.isFull) return failed({ code: 3, source: link });
      this.onprogress({ loaded: 2, total: 3 });
      const name = target.slice('file:///'.length);
      files[name] = content;
      saved(entry(name));
    }
  }
  const root = {
    getFile(name: string, { create }: { create: boolean }, found: (file: Entry) => void, missing: () => void) {
      if (create) files[name] ??= '';
      if (name in files) found(entry(name));
      else missing();
    },
  };
  const fileOpener2: FileOpener = {
    showOpenWithDialog(url, type, { success, error }) {
      if (type !== 'application/pdf') return error({ status: 9, message: 'No app found' });
      shell.opened.push([url, type]);
      success();
    },
  };
  const { cordova } = globalThis;
  Object.assign(globalThis, {
    cordova: { ...cordova, plugins: { ...cordova?.plugins, fileOpener2 } },
    isDeviceApp: true,
    FileTransfer,
    requestFileSystem: (_kind: number, _quota: number, opened: (system: object) => void) =>
      opened({ name: 'persistent', root }),
  });
  onTestFinished(() => {
    Object.assign(globalThis, { isDeviceApp: false, cordova });
    for (const name of ['FileTransfer', 'requestFileSystem']) Reflect.deleteProperty(globalThis, name);
  });
  return shell;
}
