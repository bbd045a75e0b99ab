type Step = () => void;

/** The plug-ins are loaded a moment before the app proper starts, so that the loader's own call can end first. */
const PLUGINS_LOADED = 'kestovaready';

const readyEvent = (flag: string): string => `vrel.appflow.ready.${flag}`;
const doneEvent = (name: string): string => `vrel.appflow.callback.ready.${name}`;

/** Who listens to which event, so that `clear` can unbind them. */
const listeners: Record<string, Step[]> = {};

/**
 * The readiness flags of the start. Independent pieces ready their flag; others wait for one flag (`on`), or line up
 * for the moment when all flags are ready (`new_callback`).
 */
export const appflow = {
  flags: { whitelabel: false } as Record<string, boolean>,
  /** The waiting line: only its head runs, until it marks itself done. */
  callbacks: [] as Step[],
  callback_identifiers: [] as string[],

  put(flag: string): void {
    keep(flag, false);
  },

  rm(flag: string, noCheck = false): void {
    delete appflow.flags[flag];
    if (!OPERATIONS.has(flag)) delete members[flag];
    if (!noCheck) appflow.check();
  },

  ready(flag: string): void {
    if (flag === PLUGINS_LOADED) setTimeout(() => markReady(flag), 10);
    else markReady(flag);
  },

  /** Runs `fn` once, the next time that the flag turns ready; a flag that is ready already doesn't count. */
  on(flag: string, fn: Step): void {
    if (flag === PLUGINS_LOADED) appflow.put(flag);
    listen(readyEvent(flag), fn);
  },

  /** Whether all flags are ready; then the head of the waiting line runs. */
  check(): boolean {
    const allReady = Object.values(appflow.flags).every(Boolean);
    if (allReady) {
      vrel.log('*** vrel-appflow ready: ', true);
      appflow.callback();
    }
    return allReady;
  },

  callback(): void {
    appflow.callbacks[0]?.();
  },

  new_callback(name: string, fn: Step): void {
    appflow.callback_identifiers.push(name);
    appflow.callbacks.push(fn);
    listen(doneEvent(name), () => {
      const place = appflow.callback_identifiers.indexOf(name);
      if (place >= 0) appflow.callback_identifiers.splice(place, 1);
      appflow.callbacks.shift();
      appflow.callback();
    });
  },

  callback_done(name: string): void {
    fire(doneEvent(name));
  },

  /** Drops all flags and whoever waits for them. The waiting line itself stays: its owner empties `callbacks`. */
  clear(noCheck = false): void {
    for (const flag of Object.keys(appflow.flags)) {
      appflow.rm(flag, noCheck);
      unlisten(readyEvent(flag));
    }
    for (const name of appflow.callback_identifiers) unlisten(doneEvent(name));
  },
};

/** Plug-ins that come late read a flag as a member, and only listen if it isn't ready. */
const members: Record<string, unknown> = appflow;
const OPERATIONS = new Set(Object.keys(appflow));

function keep(flag: string, isReady: boolean): void {
  appflow.flags[flag] = isReady;
  if (!OPERATIONS.has(flag)) members[flag] = isReady;
}

function markReady(flag: string): void {
  if (appflow.flags[flag] === true) {
    vrel.log(` vrel-appflow: **** ${flag} ***** (already) ready`);
    return;
  }
  vrel.log(` vrel-appflow: **** ${flag} ***** ready!`);
  keep(flag, true);
  appflow.check();
  fire(readyEvent(flag));
}

function listen(event: string, fn: Step): void {
  const listener = (): void => fn();
  listeners[event] = [...(listeners[event] ?? []), listener];
  document.addEventListener(event, listener, { once: true });
}

function unlisten(event: string): void {
  for (const listener of listeners[event] ?? []) document.removeEventListener(event, listener);
  delete listeners[event];
}

/** Plug-ins listen natively or through `$`, which takes the dots of a name for something else. */
function fire(event: string): void {
  document.dispatchEvent(new Event(event));
  $(document).trigger(event);
}
