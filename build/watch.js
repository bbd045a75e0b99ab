import { readdirSync, watch } from 'node:fs';
import { join } from 'node:path';

/**
 * Tells of changes below the folders, and of several at once only one time. Each inner folder is watched by itself:
 * Node's recursive watching loses files that an editor or Git has replaced.
 * @param {string[]} folders
 * @param {() => void} tell
 */
export function watchFolders(folders, tell) {
  const inner = folders
    .flatMap((folder) => readdirSync(folder, { recursive: true, withFileTypes: true }))
    .filter((entry) => entry.isDirectory())
    .map((entry) => join(entry.parentPath, entry.name));
  /** @type {NodeJS.Timeout | undefined} */
  let timer;
  const watchers = [...folders, ...inner].map((folder) =>
    watch(folder, () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        for (const watcher of watchers) watcher.close();
        watchFolders(folders, tell); // there may be new ones
        tell();
      }, 100);
    }),
  );
}
