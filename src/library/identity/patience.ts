import { takeEarly } from '../../pure/early';
import { sameValue } from '../../pure/same-value';
import { deferredScripts } from '../core/deferred-scripts';
import { presentTrip, stayHere } from '../core/trip';
import { btn } from '../ui/elements/button';
import { swiper } from '../ui/pages';
import { isAnythingDrawn } from '../ui/placeholder';
import { popup } from '../ui/popup';
import { data } from './data';
import { readValue } from './database';

const PATIENCE = 15_000;

type Use = (value: any) => void;

/**
 * Reads or follows a realtime value without which the guest has nothing to look at. The page's head may have it already;
 * else the service's client is needed now.
 */
export function awaitValue(path: string, mode: 'on' | 'once', use: Use): void {
  const hasAnswered = expectAnswer();
  const deliver: Use = (value) => {
    hasAnswered();
    use(value);
  };
  const read = (): void => {
    deferredScripts.fetch('client');
    readValue(path, mode, deliver);
  };
  const early = takeEarly(path);
  if (!early) read();
  else if (mode === 'once') early.then(deliver, read);
  else followFrom(early, path, deliver);
}

/** Begins with the early value. The listener takes over when the client is there, and tells only what is new. */
function followFrom(early: Promise<unknown>, path: string, deliver: Use): void {
  let known: unknown;
  let isLive = false;
  readValue(path, 'on', (value) => {
    const isNews = isLive || known === undefined || !sameValue(known, value);
    isLive = true;
    if (isNews) deliver(value);
  });
  const listener = data.listeners[path];
  early.then(
    (value) => {
      if (isLive || data.listeners[path] !== listener) return;
      known = JSON.parse(JSON.stringify(value)); // the reader may change what it gets
      deliver(value);
    },
    () => deferredScripts.fetch('client'),
  );
}

/** Another app's texts can't be shown before they are made safe. */
export function awaitSanitizer(next: () => void): void {
  const hasAnswered = expectAnswer();
  deferredScripts.when('sanitizer', () => {
    hasAnswered();
    next();
  });
}

/** If the servers stay silent, the guest may start anew. Returns what to call at the answer, also at a late one. */
function expectAnswer(): () => void {
  loader.start();
  let question: JQuery | undefined;
  const trip = presentTrip();
  const timer = setTimeout(() => {
    if (trip?.isOff) return; // nobody waits for it
    loader.stop();
    const reload = btn('info', label('reload'), () => location.reload());
    // With a dead line a reload ends on an error page of the browser. The app that was to be left is still here.
    const mayStay = !!trip && !!loc.id_location;
    question = popup.classic(label('failed'), label('no_inet_text'), mayStay, [reload], '', 'overrideable', stay);
  }, PATIENCE);
  return () => {
    clearTimeout(timer);
    if (!trip?.isOff) loader.stop(); // else it is there for something else
    popup.close(question);
  };
}

/** The list of a group makes room for a member as soon as that is chosen. */
function stay(): void {
  if (isAnythingDrawn()) stayHere();
  else swiper.home();
}
