/**
 * The browser's local storage, for all scripts. It may be full, or throw at the first touch: what it doesn't take is
 * held in memory, so that the app works as ever until the page is closed.
 */
export const plainStore = {
  get(key: string): string | null {
    return unstored().get(key) ?? plainStore.kept(key);
  },

  /** What the next start will find. */
  kept(key: string): string | null {
    return attempt(() => place().getItem(key)) ?? null;
  },

  /** Returns whether the device has kept it. */
  set(key: string, text: string): boolean {
    try {
      place().setItem(key, text);
      unstored().delete(key);
      return true;
    } catch {
      unstored().set(key, text);
      return false;
    }
  },

  delete(key: string): void {
    unstored().delete(key);
    attempt(() => place().removeItem(key));
  },

  keys(): string[] {
    return [...new Set([...(attempt(() => Object.keys(place())) ?? []), ...unstored().keys()])];
  },

  clear(): void {
    unstored().clear();
    attempt(() => place().clear());
  },
};

/** What lasts as long as a tab, reloads included. */
export const tabStore = {
  get: (key: string): string | null => attempt(() => sessionStorage.getItem(key)) ?? null,

  /** Returns whether the tab has kept it. */
  set(key: string, text: string): boolean {
    attempt(() => sessionStorage.setItem(key, text));
    return tabStore.get(key) === text;
  },

  delete: (key: string): void => attempt(() => sessionStorage.removeItem(key)),

  keys: (): string[] => attempt(() => Object.keys(sessionStorage)) ?? [],
};

/** True once in the life of a tab. Never where that can't be noted: a reload would come for ever. */
export const isFirstInSession = (name: string): boolean => !tabStore.get(name) && tabStore.set(name, '1');

/**
 * Whether this page stands in a frame that a page of the same host has opened for a second session. With the same stores
 * its login would end the first one.
 */
export const isSecondSession = (): boolean => !!attempt(() => frameElement?.hasAttribute('data-second-session'));

const place = (): Storage => (isSecondSession() ? sessionStorage : localStorage);

/** Stands on the page, because each script has a copy of this file. */
function unstored(): Map<string, string> {
  globalThis.$UNSTORED ??= new Map();
  return globalThis.$UNSTORED;
}

function attempt<Result>(step: () => Result): Result | undefined {
  try {
    return step();
  } catch {
    return undefined;
  }
}
