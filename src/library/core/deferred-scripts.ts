import { sha256 } from '@noble/hashes/sha2.js';
import { runScript, writeDigest } from '../../pure/checked-file';
import { addDeferredScript, deferredAddress } from '../../pure/deferred-script';
import { fetchAnew } from '../../pure/fetch-anew';
import { endBlocked, PATIENCE, tellBlocked } from './blocked-parts';
import { leaveOtherBuild } from './other-build';

type Name = keyof DeferredScripts;

/** No first screen needs these, and most guests do soon after it. */
const BEHIND_FIRST_SCREEN = ['client', 'deferred', 'sanitizer'] as const;
/** A first screen that takes longer may well be waiting for one of them. */
const LONGEST_HOLD = 3000;
const LONGEST_PAUSE = 30_000;

const contents = new Map<Name, unknown>();
const downloads = new Map<Name, Promise<void>>();
const waiting = new Map<Name, (() => void)[]>();
const heldBack: (() => void)[] = [];
let isHeld = false;

/** The scripts that come behind the first screen. Each runs at its first use; an installed app has them all on board. */
export const deferredScripts = {
  isThere: (name: Name): boolean => !!globalThis.$DEFERRED?.[name],

  /** What the script exports. Whoever asks too early makes the page stand still until it is here. Throws if it fails. */
  now<Script extends Name>(name: Script): DeferredScripts[Script] {
    if (name === 'tools') deferredScripts.now('deferred'); // it imports from there
    if (!deferredScripts.isThere(name)) fetchAtOnce(name);
    if (!contents.has(name)) contents.set(name, globalThis.$DEFERRED?.[name]());
    runWaiting(name); // they asked first
    return contents.get(name) as DeferredScripts[Script];
  },

  /** Runs the step as soon as the script is there, however long that takes. */
  when(name: Name, step: () => void): void {
    if (deferredScripts.isThere(name)) {
      runWaiting(name);
      step();
      return;
    }
    waiting.set(name, [...(waiting.get(name) ?? []), step]);
    if (!isHeld) deferredScripts.fetch(name);
  },

  /** For staff, whose first screen is made of these scripts. */
  withTools(step: () => void): void {
    deferredScripts.when('deferred', () => deferredScripts.when('tools', step));
    for (const name of ['deferred', 'tools'] as const) deferredScripts.fetch(name);
  },

  /** Downloads the script now. `tried` runs when it is there, or has failed for the first time. */
  fetch(name: Name, tried?: () => void): void {
    if (deferredScripts.isThere(name)) {
      runWaiting(name);
      tried?.();
      return;
    }
    if (!downloads.has(name)) downloads.set(name, download(name));
    downloads.get(name)?.then(tried);
  },

  /** The first screen has the line and the processor to itself: steps wait without asking for their scripts. */
  hold(): void {
    isHeld = true;
    setTimeout(() => {
      endHold();
      for (const name of [...waiting.keys()]) deferredScripts.fetch(name);
    }, LONGEST_HOLD);
  },

  /** For a step that no first screen needs. Where the scripts are on board, `when` would run them in front of it. */
  afterHold(step: () => void): void {
    if (isHeld) heldBack.push(step);
    else step();
  },

  /** The first screen stands. */
  release(): void {
    endHold();
    const tried = BEHIND_FIRST_SCREEN.map((name) => new Promise<void>((done) => deferredScripts.fetch(name, done)));
    // Only then: it would share the line with what a guest may be waiting for.
    Promise.all(tried).then(() => deferredScripts.fetch('tools'));
  },
};

function endHold(): void {
  isHeld = false;
  for (const step of heldBack.splice(0)) vrel.try(step, console.error);
}

function fetchAtOnce(name: Name): void {
  console.warn(`The page waits for the script "${name}".`, new Error().stack);
  const address = deferredAddress(options.uri.eu1(), name);
  const request = new XMLHttpRequest();
  request.open('GET', address, false);
  request.overrideMimeType('text/plain; charset=utf-8');
  request.send();
  // The browser's own digests can't be had without waiting.
  const digest = writeDigest(sha256(new TextEncoder().encode(request.responseText)));
  if (digest !== __DEFERRED__[name]) {
    leaveOtherBuild(`script/custom2/${name}.js`, __DEFERRED__[name]);
    throw new Error(`${address} does not match its digest`);
  }
  runScript(request.responseText, address);
}

function runWaiting(name: Name): void {
  const steps = waiting.get(name) ?? [];
  waiting.delete(name);
  for (const step of steps) vrel.try(step, console.error);
}

/** Ends with the first attempt. After a failure the next ones follow by themselves, less and less often. */
function download(name: Name, pause = 1000): Promise<void> {
  return new Promise((tried) => {
    const script = addDeferredScript(options.uri.eu1(), name);
    script.onload = script.onerror = () => {
      script.remove();
      if (deferredScripts.isThere(name)) {
        runWaiting(name);
        endBlocked(name);
      } else {
        const next = (): Promise<void> => download(name, Math.min(2 * pause, LONGEST_PAUSE));
        const failed = (failure: unknown): void => {
          // Without it, tray and order wait for ever, or answer no press at all.
          if (pause >= PATIENCE && BEHIND_FIRST_SCREEN.some((one) => one === name)) tellBlocked(name, failure);
          next();
        };
        setTimeout(() => fetchAnew(script.src, LONGEST_PAUSE).then(next, failed), pause);
        leaveOtherBuild(`script/custom2/${name}.js`, __DEFERRED__[name]);
      }
      tried();
    };
  });
}
