import { shownPage } from '../../../library/core/active';
import { withOwnGlobals } from '../../../library/server/fields';
import { openDialogs } from '../../../library/ui/modal/stack';

/** What a step finds open. */
interface Scene {
  /** The last one is the top. */
  dialogs: HTMLElement[];
  page?: HTMLElement;
}

/** Of the step that is at work: what it knows of, and what was there when it began. */
let current: { known: Scene; begun: Scene } | undefined;

const present = (): Scene => ({ dialogs: openDialogs().get(), page: shownPage() });

/**
 * For what a workflow does after a wait. Meanwhile people close dialogs, open others and turn pages: its steps mean what was
 * open before, and what they have opened themselves. One that is replayed means nothing that is on the screen.
 */
export function afterWait<Values extends unknown[]>(
  callback: (...values: Values) => unknown,
  isReplayed = false,
): (...values: Values) => void {
  const waiting = current;
  let known: Scene | undefined = isReplayed ? { dialogs: [] } : undefined;
  // The steps beside this one begin in the same moment, and may open something.
  queueMicrotask(() => {
    known ??= sceneOf(waiting);
  });
  return withOwnGlobals((...values: Values) => {
    const outer = current;
    known ??= sceneOf(waiting);
    current = { known, begun: present() };
    try {
      callback(...values);
    } finally {
      current = outer;
    }
  });
}

/** Does work after a wait of so many milliseconds. */
export const later = (work: () => void, pause: number): void => void setTimeout(afterWait(work), pause);

/** What the step at work means by the last dialog and the shown page. They may have been left. */
export const knownScene = (): Scene => sceneOf(current);

function sceneOf(step: typeof current): Scene {
  const now = present();
  if (!step) return now;
  const { known, begun } = step;
  const opened = now.dialogs.filter((dialog) => !begun.dialogs.includes(dialog));
  const closed = begun.dialogs.filter((dialog) => !now.dialogs.includes(dialog));
  return {
    dialogs: [...known.dialogs.filter((dialog) => !closed.includes(dialog)), ...opened],
    page: now.page === begun.page ? known.page : now.page,
  };
}
