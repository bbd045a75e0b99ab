import type { FileEntry } from '../../types/file-entry';
import { awaitMissing } from './late-plugins';
import { noteChoices } from './when-nothing-is-open';

const READY = 'kestovaready';

/** The plug-ins that the main servers deliver for the running app. */
export const pluginLoader = {
  /**
   * Loads all plug-in scripts, then the style sheets, and readies the flag on which the app proper starts. Where that has
   * started without them (`isLate`), they come behind it.
   */
  init(isLate = false): void {
    const scripts = entries('js', app.plugins?.js);
    const styles = entries('css', app.plugins?.css);
    vrel.log('vrel.plugins.init -> js', scripts);
    vrel.log('vrel.plugins.init -> css', styles);
    if (isLate) {
      awaitMissing([...scripts, ...styles]);
      return;
    }
    load(scripts, (missingScripts) =>
      load(styles, (missingStyles) => {
        noteChoices();
        vrel.appflow.ready(READY);
        awaitMissing([...missingScripts, ...missingStyles]);
      }),
    );
  },

  hasPlugin(name: string, _unused?: unknown): boolean {
    const installed = app.plugins?.installed;
    return Array.isArray(installed) && installed.includes(name);
  },
};

function entries(type: FileEntry['type'], paths: unknown): FileEntry[] {
  return Array.isArray(paths) ? paths.map((path) => ({ type, file: options.uri.wp + path })) : [];
}

/** An installed app of an earlier version doesn't tell what is missing. */
function load(files: FileEntry[], next: (missing: FileEntry[]) => void): void {
  if (files.length) app.action.requireExternalScripts((_isComplete, missing = []) => next(missing), files, false);
  else next([]);
}
