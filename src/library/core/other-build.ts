import { fetchAnew } from '../../pure/fetch-anew';
import { isFirstInSession } from '../../pure/plain-store';
import { versioned } from '../../pure/versioned';

/**
 * A page may outlive its build: a tab is opened again, or a station stays open for days. The servers then no longer have
 * the file that fits. The page is loaded anew, but once: while servers are updated, they may deliver both.
 */
export function leaveOtherBuild(
  path: string,
  digest: string | undefined,
  whenFree: (reload: () => void) => void = onStopDisturbing,
): void {
  const compare = ({ files }: { files: Record<string, string> }): void => {
    if (files[`app/${path}`] === digest || !isFirstInSession(`left-build-${digest}`)) return;
    whenFree(() => location.reload());
  };
  // The browser may have kept the list of the old build.
  fetchAnew(versioned(`${options.uri.eu1()}integrity.json`, __VERSION__))
    .then((content) => compare(JSON.parse(new TextDecoder().decode(content))))
    .catch(console.warn);
}
