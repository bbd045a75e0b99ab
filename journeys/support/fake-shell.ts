import { onTestFinished } from 'vitest';

/** The shell of the installed app in small: the device's files by name, and what its network delivers by address. */
export function fakeShell() {
  const shell = {
    files: {} as Record<string, string>,
    network: {} as Record<string, string>,
    downloads: [] as string[],
  };
  const { files, downloads } = shell;

  const entry = (name: string) => ({
    name,
    toURL: () => `file:///${name}`,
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
      if (content === undefined) return failed({ code: 3, source: link });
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
  Object.assign(globalThis, {
    isDeviceApp: true,
    FileTransfer,
    requestFileSystem: (_kind: number, _quota: number, opened: (system: object) => void) =>
      opened({ name: 'persistent', root }),
  });
  onTestFinished(() => {
    isDeviceApp = false;
    for (const name of ['FileTransfer', 'requestFileSystem']) Reflect.deleteProperty(globalThis, name);
  });
  return shell;
}
